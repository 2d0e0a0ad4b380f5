import { lazy, Suspense, useSyncExternalStore } from 'react'

const PhoneViewNotice = lazy(() => import('#client/boot/phone-view/PhoneViewNotice.tsx'))

/** How much wider than the phone its browser lays the page out, when the person has asked for the desktop site. Else 0. */
export function desktopSiteScale({ width, height }: Pick<Screen, 'width' | 'height'>, pageWidth: number) {
  const shortSide = Math.min(width, height)
  const isPhone = shortSide > 0 && shortSide <= 600
  return isPhone && pageWidth > 767 && pageWidth > 1.25 * width ? pageWidth / width : 0
}

const isTouched = () => navigator.maxTouchPoints > 0 || matchMedia('(pointer: coarse)').matches
const currentScale = () => (isTouched() ? desktopSiteScale(window.screen, window.innerWidth) : 0)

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

/** Helps people whose phone shrinks the page. */
export function PhoneView() {
  const scale = useSyncExternalStore(watchWidth, currentScale)
  return (
    scale > 0 && (
      <Suspense>
        <PhoneViewNotice scale={scale} />
      </Suspense>
    )
  )
}
