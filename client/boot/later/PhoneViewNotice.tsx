import { useId, useState, useSyncExternalStore } from 'react'
import { useText } from '#client/boot/later/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'

type Size = Pick<Screen, 'width' | 'height'>

/** How much wider than the phone its browser lays the page out, when the person has asked for the desktop site. Else 0. */
export function desktopSiteScale(screen: Size, page: Size) {
  const shortSide = Math.min(screen.width, screen.height)
  const isPhone = shortSide > 0 && shortSide <= 600
  // iPhones name the same width however they are held.
  const width = page.width > page.height ? Math.max(screen.width, screen.height) : screen.width
  return isPhone && page.width > 767 && page.width > 1.25 * width ? page.width / width : 0
}

const isTouched = () => navigator.maxTouchPoints > 0 || matchMedia('(pointer: coarse)').matches
const currentScale = () =>
  isTouched() ? desktopSiteScale(window.screen, { width: window.innerWidth, height: window.innerHeight }) : 0

function watchWidth(onChange: () => void) {
  let settled: ReturnType<typeof setTimeout>
  const follow = () => {
    clearTimeout(settled)
    settled = setTimeout(onChange, 250)
  }
  window.addEventListener('resize', follow)
  return () => {
    clearTimeout(settled)
    window.removeEventListener('resize', follow)
  }
}

/** Tells people whose phone shrinks the page how to read it again. */
export function PhoneViewNotice() {
  const t = useText()
  const id = useId()
  const scale = useSyncExternalStore(watchWidth, currentScale)
  const [isDismissed, setIsDismissed] = useState(false)
  if (!scale && isDismissed) setIsDismissed(false) // it comes back when the person asks for the desktop site again
  if (!scale || isDismissed) return null
  return (
    <section
      aria-labelledby={id}
      style={{ zoom: scale }} // so that it is as large as on any phone
      className="leading-normal fixed inset-x-0 bottom-0 z-[30000] grid max-h-[75dvh] gap-md overflow-auto border-t bg-layer p-lg text-[16px] text-text"
    >
      <h2 id={id} className="text-[20px] font-bold">
        {t('Restore the phone view')}
      </h2>
      <p>
        {t(
          'Your browser is displaying a desktop-sized page. Open the browser menu and turn off “Desktop site” or “Request Desktop Website” to restore readable text and phone-sized controls.',
        )}
      </p>
      <Button variant="outline" className="min-h-touch w-full text-[16px]" onClick={() => setIsDismissed(true)}>
        {t('Continue with desktop view')}
      </Button>
    </section>
  )
}
