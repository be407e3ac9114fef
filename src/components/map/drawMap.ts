import { divIcon, map as createMap, marker as createMarker, tileLayer, type LatLngTuple, type Marker } from 'leaflet'
import 'leaflet/dist/leaflet.css'
import { settings } from '@/config/settings'
import { convertPosition } from '@/kit/coordinates'
import type { Position } from '@/kit/device'
import './map.css'

// All that touches the map library. `MapView` loads it when the first map opens.

export interface MapMarker extends Position {
  id: string | number
  name: string
}
interface MapListeners {
  moveStart(): void
  moveEnd(centre: Position): void
  tapMarker(id: MapMarker['id']): void
  tapGround(): void
}
export type DrawnMap = ReturnType<typeof drawMap>

const streetZoom = 16

/** The map counts in the system of its tiles. */
function toLatLng(position: Position): LatLngTuple {
  const { latitude, longitude } = convertPosition(position, 'gcj02', settings.map.system)
  return [latitude, longitude]
}

function pinIcon(name: string) {
  // An element, not HTML text: the name comes from a merchant.
  const html = Object.assign(document.createElement('span'), { textContent: name })
  return divIcon({ html, className: 'map-pin', iconSize: [28, 40], iconAnchor: [14, 40] })
}

export function drawMap(container: HTMLElement, start: Position, on: MapListeners) {
  const map = createMap(container, {
    center: toLatLng(start),
    zoom: streetZoom,
    minZoom: 4,
    maxZoom: 18,
    zoomControl: false,
    attributionControl: false,
    trackResize: false,
  })
  // By default a phone loads tiles only after the drag, and shows bare ground meanwhile.
  if (settings.map.tiles) tileLayer(settings.map.tiles, { updateWhenIdle: false }).addTo(map)

  /** A change of size moves the map too, but it keeps its centre. */
  let isResizing = false
  map.on('movestart', () => on.moveStart())
  map.on('moveend', () => {
    const { lat, lng } = map.getCenter().wrap()
    if (!isResizing) on.moveEnd(convertPosition({ latitude: lat, longitude: lng }, settings.map.system, 'gcj02'))
  })
  map.on('click', () => on.tapGround())

  // Unless the drag's touches are claimed, Chromium starts an unseen fling and swallows the tap that follows.
  let isDragging = false
  map.on('dragstart dragend', ({ type }) => (isDragging = type === 'dragstart'))
  container.addEventListener('touchmove', event => isDragging && event.preventDefault(), { passive: false })

  const pins = new Map<MapMarker['id'], Marker>()
  function addPin({ id, name, ...position }: MapMarker) {
    // A tap focuses the pin, and the pan that would follow counts as a move.
    const pin = createMarker(toLatLng(position), { icon: pinIcon(name), autoPanOnFocus: false })
    pins.set(id, pin)
    return pin.on('click', () => on.tapMarker(id)).addTo(map)
  }

  return {
    /** Pins that stay are kept, so that they don't flicker after each move. */
    showMarkers(markers: MapMarker[], selected?: MapMarker['id']) {
      const wanted = new Set(markers.map(({ id }) => id))
      for (const [id, pin] of pins) {
        if (wanted.has(id)) continue
        pin.remove()
        pins.delete(id)
      }
      for (const marker of markers) {
        const pin = pins.get(marker.id) ?? addPin(marker)
        pin.setZIndexOffset(marker.id === selected ? 10_000 : 0)
        pin.getElement()!.classList.toggle('selected', marker.id === selected)
      }
    },
    showPhone(position: Position) {
      const icon = divIcon({ className: 'map-phone', iconSize: [18, 18] })
      createMarker(toLatLng(position), { icon, interactive: false, keyboard: false, zIndexOffset: 5000 }).addTo(map)
    },
    moveTo: (position: Position) => void map.setView(toLatLng(position), streetZoom),
    fitContainer() {
      isResizing = true
      map.invalidateSize()
      isResizing = false
    },
    remove: () => void map.off('movestart moveend').remove(),
  }
}
