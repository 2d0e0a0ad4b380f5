import 'leaflet/dist/leaflet.css'
import './MapView.css'
import { latLng, latLngBounds, map as createMap, type Map as TiledMap, marker, point, tileLayer } from 'leaflet'
import { type ReactNode, useEffect, useMemo, useRef, useState } from 'react'
import { createPortal, flushSync } from 'react-dom'
import { RiridaMinus } from '#client/ui/icons/RiridaMinus.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AlertGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useText } from '#client/ui/map/copy.ts'
import { getMapTiles } from '#client/ui/map/data.ts'
import { riridaMapMarker } from '#client/ui/map/riridaMapMarker.ts'
import type { Coordinates } from '#common/maps/locationText.ts'

/** Tiles that have not come by then are not awaited any more. */
const PATIENCE_MS = 12_000

interface MapPin extends Coordinates {
  id: string
  label: string
}

interface MapViewProps {
  label: string
  pins: readonly MapPin[]
  center: Coordinates
  /** How near it is, or less near if pins would lie outside. */
  zoom: number
  /** People can move it. */
  isInteractive?: boolean
  /** What opens over a pin. Without this they can not be chosen. */
  describe?: (id: string) => ReactNode
}

/** A map with pins, from left to right in every language. Where the server has no tiles, they stand on a plain ground. */
export function MapView({ label, pins: given, center, zoom, isInteractive = false, describe }: MapViewProps) {
  const t = useText()
  const frame = useRef<HTMLDivElement>(null)
  const [map, setMap] = useState<TiledMap>()
  const { lat, lng } = center
  // The map stays as people have moved it until a pin moves.
  const key = JSON.stringify(given.map(({ id, label, lat, lng }) => ({ id, label, lat, lng })))
  const pins = useMemo(() => JSON.parse(key) as MapPin[], [key])
  const { state, attribution } = useTiles(map)
  const [chosen, setChosen] = useState<{ id: string; element: HTMLElement }>()

  useEffect(() => {
    const element = frame.current!
    const created = createMap(element, {
      center: [0, 0],
      zoom: 1,
      maxZoom: 19,
      attributionControl: false,
      zoomControl: false,
      zoomAnimation: false,
      markerZoomAnimation: false,
      scrollWheelZoom: false,
      dragging: isInteractive,
      doubleClickZoom: isInteractive,
      touchZoom: isInteractive,
      keyboard: isInteractive,
      boxZoom: isInteractive,
    })
    setMap(created)
    // The library hears keys only while the map itself has the focus, and none of its pins.
    element.addEventListener('keydown', ({ key }) => key === 'Escape' && created.closePopup())
    const observer = new ResizeObserver(() => created.invalidateSize({ animate: false }))
    observer.observe(element)
    return () => {
      observer.disconnect()
      created.remove()
    }
  }, [isInteractive])

  const isChoosable = !!describe
  useEffect(() => {
    if (!map) return
    const markers = pins.map(({ id, label, lat, lng }) => {
      const pin = marker([lat, lng], {
        icon: riridaMapMarker,
        alt: label,
        title: isChoosable ? label : '',
        interactive: isChoosable,
        keyboard: isChoosable,
      }).addTo(map)
      if (isChoosable) {
        const element = document.createElement('div')
        pin.bindPopup(element, { closeButton: false })
        pin.on('popupopen', ({ popup }) => {
          flushSync(() => setChosen({ id, element })) // its place depends on its size
          popup.update()
        })
        pin.on('popupclose', () => setChosen(undefined))
      }
      return pin
    })
    return () => {
      for (const pin of markers) pin.remove()
    }
  }, [map, pins, isChoosable])

  useEffect(() => {
    if (!map) return
    // The centre stays where it is, so there has to be as much room on the other side.
    const corners = pins.flatMap(pin => [latLng(pin), latLng(2 * lat - pin.lat, 2 * lng - pin.lng)])
    const widest = map.getBoundsZoom(latLngBounds(corners), false, point(48, 72))
    // One place fits at any distance, and a map that does not show yet has no room for anything.
    map.setView([lat, lng], Number.isFinite(widest) ? Math.max(0, Math.min(zoom, widest)) : zoom, { animate: false })
  }, [map, pins, lat, lng, zoom])

  return (
    <section aria-label={label} className="rd-map">
      <div ref={frame} dir="ltr" className="rd-map-frame" />
      {isInteractive && (
        <div className="rd-map-zoom">
          <RiridaIconButton label={t('Zoom in')} onClick={() => map?.zoomIn()}>
            <RiridaPlus size={16} />
          </RiridaIconButton>
          <RiridaIconButton label={t('Zoom out')} onClick={() => map?.zoomOut()}>
            <RiridaMinus size={16} />
          </RiridaIconButton>
        </div>
      )}
      {attribution.text && (
        <a
          className="rd-map-attribution"
          href={attribution.link || undefined}
          target="_blank"
          rel="noopener noreferrer"
        >
          <bdi>{attribution.text}</bdi>
        </a>
      )}
      {(state === 'loading' || state === 'error') && (
        <output className="rd-map-notice">
          {state === 'error' && <AlertGlyph aria-hidden />}
          {state === 'loading'
            ? t('Loading map…')
            : t('Map tiles unavailable. Coordinates and app links are still available.')}
        </output>
      )}
      {chosen && describe && createPortal(describe(chosen.id), chosen.element)}
    </section>
  )
}

/** Lays the server's tiles below the pins. */
function useTiles(map: TiledMap | undefined) {
  const [state, setState] = useState<'loading' | 'loaded' | 'error' | 'none'>('loading')
  const [attribution, setAttribution] = useState({ text: '', link: '' })
  useEffect(() => {
    if (!map) return
    let isGone = false
    getMapTiles({}).then(
      ({ address, attribution }) => {
        if (isGone) return
        if (!address) return setState('none')
        setAttribution(attribution)
        tileLayer(address)
          .on('tileload', () => setState('loaded'))
          .on('tileerror', () => setState('error'))
          .addTo(map)
      },
      () => setState('error'),
    )
    return () => {
      isGone = true
    }
  }, [map])
  useEffect(() => {
    const timer = setTimeout(() => setState(now => (now === 'loading' ? 'error' : now)), PATIENCE_MS)
    return () => clearTimeout(timer)
  }, [])
  return { state, attribution }
}
