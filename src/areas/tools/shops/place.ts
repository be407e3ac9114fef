import { computed, reactive, shallowRef } from 'vue'
import { chooseLocation, defaultPoint, getLocation, type Point } from '@/common/location/point'
import { hasLocationPermission, readPosition } from '@/common/location/position'
import { loading } from '@/kit/dialogs'
import { onShow, usePage } from '@/kit/pages'
import type { Around } from '../api'

const aroundPoint = ({ lat, lan }: Point): Around => ({ lat, lng: lan })

/** The place that a search page was opened with, or the default one. */
export function aroundOf({ lat, lng }: Partial<Around>): Around {
  const position = readPosition(lat, lng)
  return position ? { lat: position.latitude, lng: position.longitude } : aroundPoint(defaultPoint)
}

interface PlaceListeners {
  /** The phone has given its position, or the default place stands in for it. */
  onLocated: () => Promise<unknown>
  onPicked: () => Promise<unknown>
}

/** The place that a page looks for shops around. It locates the user at once, and stores nothing. */
export function useSearchPlace({ onLocated, onPicked }: PlaceListeners) {
  const page = usePage()
  const point = shallowRef<Point>()
  /** The user was sent to the system settings, and the permission hasn't come yet. */
  let isGetlocation = false

  async function adopt(located: Point) {
    if (page.isClosed) return
    point.value = located
    await onLocated()
  }

  async function adoptOwnPoint() {
    const located = await getLocation()
    if (located) await adopt(located)
    else isGetlocation = true
  }

  async function locate() {
    isGetlocation = false
    await adoptOwnPoint().finally(loading())
    // No show follows if the phone couldn't ask, or if it answers only after the user's return.
    if (page.shown) await checkPermission()
  }

  async function checkPermission() {
    if (!isGetlocation) return
    const isAllowed = await hasLocationPermission()
    if (!isGetlocation) return
    if (isAllowed) await locate()
    else if (!point.value) await adopt(defaultPoint).finally(loading())
  }

  async function choose() {
    const picked = await chooseLocation(point.value)
    if (!picked) return
    isGetlocation = false
    point.value = picked
    await onPicked()
  }

  onShow(checkPermission)
  void locate()
  return reactive({
    /** Undefined until there is a place. */
    address: computed(() => point.value?.poiName),
    around: computed(() => aroundPoint(point.value ?? defaultPoint)),
    choose,
  })
}
