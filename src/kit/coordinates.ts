import gcoord from 'gcoord'
import type { Position } from './device'

/** Host, storage and pages count in gcj02. Satellites and `geo:` links use wgs84, which is some 500 m off in China. */
export type CoordinateSystem = 'gcj02' | 'wgs84'

const systems = { gcj02: gcoord.GCJ02, wgs84: gcoord.WGS84 }

export function convertPosition(position: Position, from: CoordinateSystem, to: CoordinateSystem): Position {
  const pair: [number, number] = [position.longitude, position.latitude]
  const [longitude, latitude] = gcoord.transform(pair, systems[from], systems[to])
  return { latitude: Number(latitude.toFixed(6)), longitude: Number(longitude.toFixed(6)) }
}
