/*
 * Tests how the app finds, writes and shows positions, from plain formatting up to the map on
 * which the user chooses a place. The tests in the middle open the app and ask its shell for a
 * position, a map link or a chosen place. The last table sets what the phone answers and checks
 * which point `getLocation` falls back to.
 */
import { describe, expect, onTestFinished, test, vi } from 'vitest'
import { formatDistance, readPosition } from '@/common/location/position'
import { kilometresBetween, landmarks } from '../../sandbox/services/map/places'
import { openApp } from '../support/app'
import { nextCall } from '../support/presets'

const geocoderFails = () => nextCall('geocoder', { does: 'http500' })
const { latitude, longitude } = landmarks.dali

// The unit is chosen before rounding: 0.9996 km is below 1, so it is written in metres and rounds
// up to 1000m.
test.each([
  [0.4567, '457m'],
  [0.9996, '1000m'],
  [1, '1.00km'],
  ['3.14159', '3.14km'],
  [0, '0m'],
  ['', ''],
  [null, ''],
])('a distance of %j km reads %j', (kilometres, text) => expect(formatDistance(kilometres)).toBe(text))

// A pair of zeros counts as no position, and 100.16 can't be a latitude because that ends at 90.
test.each([
  ['25.69', '100.16', { latitude: 25.69, longitude: 100.16 }],
  ['', '', undefined],
  ['0.000000', '0.000000', undefined],
  [100.16, 25.69, undefined],
  ['north', 100.16, undefined],
])('the position %j, %j is read as %j', (lat, lng, position) => expect(readPosition(lat, lng)).toEqual(position))

describe("the app's own way", () => {
  async function ownAnswer() {
    const app = await openApp()
    await app.see('商城')
    return { ...app, answer: (await import('@/kit/shell')).answer }
  }

  test("the phone's position is converted to gcj02, and a `geo:` link back", async () => {
    const coords = { latitude: 39.9075, longitude: 116.39123 }
    // `doMock` only affects modules imported afterwards, so it has to come before the app is
    // opened.
    vi.doMock('@capacitor/geolocation', () => ({ Geolocation: { getCurrentPosition: async () => ({ coords }) } }))
    const assign = vi.spyOn(location, 'assign').mockImplementation(() => {})
    onTestFinished(() => assign.mockRestore())
    const { answer } = await ownAnswer()
    const position = await answer('position', {})
    // The distance is in kilometres, so the two points may lie at most 5 metres apart.
    expect(kilometresBetween(position, { latitude: 39.9089, longitude: 116.39747 })).toBeLessThan(0.005)

    await answer('showPlace', { ...position, name: '茶室(古城店)' })
    // The label in brackets may hold no brackets of its own, although the name passed in has a
    // pair.
    const [, lat, lng] = /^geo:([\d.]+),([\d.]+)\?q=[\d.,]+\([^()]+\)$/.exec(String(assign.mock.calls[0]![0]))!
    expect(kilometresBetween(readPosition(lat, lng)!, coords)).toBeLessThan(0.005)
  })

  test('a place can be taken only once the geocoder has named it, and a failure offers another try', async () => {
    const { answer, see, tap } = await ownAnswer()
    geocoderFails()
    const chosen = answer('choosePlace', { near: { latitude, longitude } })
    await see('没有获取到这个位置的地址')
    // Without an address the place can't be confirmed; the retry has to succeed first.
    expect(await see('确定')).toHaveProperty('disabled', true)
    await tap('重试')
    await see('大理古城')
    await tap('确定')
    const address = expect.stringMatching(/^云南省大理市.+路\d+号$/)
    expect(await chosen).toEqual({ latitude, longitude, name: '大理古城', address })
  })

  test('without a place to begin at, the map goes to the phone', async () => {
    const { answer, answers, see, tap } = await ownAnswer()
    answers.position = landmarks.xizhou
    const chosen = answer('choosePlace', {})
    await see('喜洲古镇')
    await tap('取消')
    expect(await chosen).toBeUndefined()
  })
})

const fails = () => Promise.reject(new Error('no signal'))
/**
 * `lan` is the longitude and `lat` the latitude.
 */
const defaultPoint = { lan: 104.06358, lat: 30.576459, poiName: '成都市环球中心' }
test.each([
  ['is named by the geocoder', {}, { lan: longitude, lat: latitude, poiName: '大理古城' }],
  [
    'has no name without the geocoder',
    { isGeocoderDown: true },
    { lan: longitude, lat: latitude, poiName: '当前位置' },
  ],
  ['is the default one without a signal', { position: fails }, defaultPoint],
  ['is the default one after a refusal', { permissionState: 'denied', permission: 'denied' }, defaultPoint],
  ["is unknown if the phone can't ask", { permissionState: fails }, undefined],
])("the user's point %s", async (_, phone, point) => {
  const { see, answers } = await openApp()
  await see('商城')
  // The row's own answers come last, so its `position` replaces the working one. They are set once
  // the app has started, so only `getLocation` meets them.
  Object.assign(answers, { position: { latitude, longitude } }, phone)
  if ('isGeocoderDown' in phone) geocoderFails()
  const { getLocation } = await import('@/common/location/point')
  expect(await getLocation()).toEqual(point)
})
