/*
 * Serves drawn map tiles and turns a position into an address in GeoJSON, both computed from the
 * made-up world without any stored data.
 */
import { Hono } from 'hono'
import { nameActions, takePreset } from '../../core/presets'
import { placeAt } from './places'
import { drawTile } from './tiles'

nameActions(['geocoder'])

/** The map's tiles and the geocoder. A preset for the action "geocoder" delays its answer or makes it fail. */
export const mapService = new Hono()
  .get('/map/tiles/:zoom{1?[0-9]}/:x{[0-9]+}/:y{[0-9]+}', call => {
    // The route lets only digits through, and a zoom from 0 to 19, so these conversions can't give
    // NaN.
    const { zoom, x, y } = call.req.param()
    const headers = { 'content-type': 'image/svg+xml', 'cache-control': 'max-age=3600' }
    return call.body(drawTile(Number(zoom), Number(x), Number(y)), 200, headers)
  })
  .get('/map/reverse', async call => {
    const preset = takePreset('geocoder', { mustBeNamed: true })
    // The wait comes before the check for failure, so a preset can both delay and fail.
    if (preset?.ms) await new Promise(done => setTimeout(done, preset.ms))
    if (preset && preset.does !== 'delay') return call.text('Service Unavailable', 503)
    const [latitude, longitude] = [Number(call.req.query('lat')), Number(call.req.query('lon'))]
    // A missing parameter becomes NaN, and so does any sum with it: one test covers both.
    if (Number.isNaN(latitude + longitude)) return call.text('Bad Request', 400)
    // GeoJSON puts the longitude first, the reverse of the query's usual order.
    const feature = {
      type: 'Feature',
      properties: { geocoding: { type: 'house', ...placeAt({ latitude, longitude }) } },
      geometry: { type: 'Point', coordinates: [longitude, latitude] },
    }
    return call.json({ type: 'FeatureCollection', geocoding: { version: '0.1.0' }, features: [feature] })
  })
