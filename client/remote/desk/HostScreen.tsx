import { useState } from 'react'
import { MediaPicture } from '#client/calls/shared/MediaTrack.tsx'
import { useText } from '#client/remote/copy.ts'
import type { OpenDesk } from '#client/remote/desk/currentDesk.ts'
import { HostControls } from '#client/remote/desk/HostControls.tsx'
import { screenQuality } from '#client/remote/desk/screen.ts'
import { AppPanel } from '#client/ui/kit/AppPanel.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'

/** What the other person sees of this screen. */
export function HostScreen({ open }: { open: OpenDesk }) {
  const t = useText()
  const [quality, setQuality] = useState(screenQuality.get)
  const { picture } = open
  return (
    <AppPanel className="flex flex-col gap-md">
      <header className="remote-bar">
        <HostControls open={open} />
      </header>
      {picture ? (
        <div className="remote-preview">
          <MediaPicture track={picture} />
        </div>
      ) : (
        <>
          <p className="text-muted">
            {t('Only pages of Ririda can be controlled: choose this tab if you want help there.')}
          </p>
          <ChoiceField
            label={t('Picture quality')}
            className="max-w-[240px]"
            value={quality}
            onChange={next => {
              screenQuality.set(next)
              setQuality(next)
            }}
            options={[
              ['high', t('High')],
              ['balanced', t('Balanced')],
              ['data-saver', t('Data saver')],
            ]}
          />
        </>
      )}
    </AppPanel>
  )
}
