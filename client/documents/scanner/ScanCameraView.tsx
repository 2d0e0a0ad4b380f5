import { type CSSProperties, useState, useSyncExternalStore } from 'react'
import { useText } from '#client/documents/scanner/copy.ts'
import { cropPath } from '#client/documents/scanner/CornerEditor.tsx'
import type { ScanCamera } from '#client/documents/scanner/createScanCamera.ts'
import { RiridaSwitchCamera } from '#client/ui/icons/RiridaSwitchCamera.ts'
import { RiridaZap } from '#client/ui/icons/RiridaZap.ts'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { Range } from '#client/ui/kit/Range.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Switch } from '#client/ui/kit/Switch.tsx'

/** Zooms this many steps where the camera does not say. */
const STEPS = 100

/** What the camera sees, with the page that it has found, and the button that takes it. */
export function ScanCameraView({ camera }: { camera: ScanCamera }) {
  const t = useText()
  const { stream, abilities, devices, deviceId, torch, zoom, isAutomatic, live } = useSyncExternalStore(
    camera.subscribe,
    camera.getSnapshot,
  )
  const [ratio, setRatio] = useState(4 / 3)
  const next = devices[(devices.findIndex(device => device.deviceId === deviceId) + 1) % devices.length]
  const { min = 1, max = 1 } = abilities.zoom ?? {}
  return (
    <>
      <div className="scan-photo" style={{ '--ratio': ratio } as CSSProperties}>
        <video
          key={stream?.id}
          ref={camera.showIn}
          muted
          playsInline
          aria-label={t('Camera')}
          onResize={({ currentTarget: { videoWidth, videoHeight } }) =>
            videoHeight && setRatio(videoWidth / videoHeight)
          }
        />
        {live?.corners && (
          <svg viewBox="0 0 100 100" preserveAspectRatio="none" aria-hidden className="scan-crop">
            <path className="scan-crop-line" d={cropPath(live.corners)} />
          </svg>
        )}
      </div>
      <div className="scan-camera-tools">
        <RiridaIconButton label={t('Close camera')} onClick={camera.stop}>
          <CloseGlyph />
        </RiridaIconButton>
        {abilities.torch && (
          <RiridaIconButton
            label={t('Camera light')}
            aria-pressed={torch}
            onClick={() => void camera.applyCameraSetting('torch', !torch)}
          >
            <RiridaZap size={18} />
          </RiridaIconButton>
        )}
        <button
          type="button"
          aria-label={t('Take the page')}
          data-tooltip={t('Take the page')}
          className="scan-shutter"
          onClick={camera.captureCameraPage}
        />
        {devices.length > 1 && next && (
          <RiridaIconButton label={t('Switch camera')} onClick={() => void camera.start(next.deviceId)}>
            <RiridaSwitchCamera size={18} />
          </RiridaIconButton>
        )}
        <Switch checked={isAutomatic} onCheckedChange={camera.setAutomatic}>
          {t('Automatic')}
        </Switch>
        {max > min && (
          <Range
            aria-label={t('Zoom')}
            aria-valuetext={`${zoom.toFixed(1)}×`}
            value={Math.round(((zoom - min) / (max - min)) * STEPS)}
            max={STEPS}
            onChange={step => void camera.applyCameraSetting('zoom', min + ((max - min) * step) / STEPS)}
            className="scan-zoom"
          />
        )}
      </div>
    </>
  )
}
