import type { CSSProperties } from 'react'
import { BrandMark } from '#client/ui/Brand.tsx'
import { RiridaAttendance } from '#client/ui/icons/RiridaAttendance.ts'
import { RiridaCalendar } from '#client/ui/icons/RiridaCalendar.ts'
import { RiridaChat } from '#client/ui/icons/RiridaChat.ts'
import { RiridaClips } from '#client/ui/icons/RiridaClips.ts'
import { RiridaCrm } from '#client/ui/icons/RiridaCrm.ts'
import { RiridaDocs } from '#client/ui/icons/RiridaDocs.ts'
import { RiridaEmail } from '#client/ui/icons/RiridaEmail.ts'
import { RiridaForms } from '#client/ui/icons/RiridaForms.ts'
import { RiridaMeet } from '#client/ui/icons/RiridaMeet.ts'
import { RiridaOffice } from '#client/ui/icons/RiridaOffice.ts'
import { RiridaPeople } from '#client/ui/icons/RiridaPeople.ts'
import { RiridaRemote } from '#client/ui/icons/RiridaRemote.ts'
import { RiridaTasks } from '#client/ui/icons/RiridaTasks.ts'
import { RiridaVault } from '#client/ui/icons/RiridaVault.ts'

/** From the top, with the sun. */
const orbits = [
  { radius: 150, start: -90, apps: [RiridaChat, RiridaTasks, RiridaCalendar, RiridaDocs, RiridaMeet, RiridaCrm] },
  {
    radius: 266,
    start: -67.5,
    apps: [
      RiridaEmail,
      RiridaPeople,
      RiridaVault,
      RiridaClips,
      RiridaForms,
      RiridaOffice,
      RiridaAttendance,
      RiridaRemote,
    ],
  },
]
const tones = ['text-primary', 'text-info', 'text-success', 'text-automation']

/** The mark, and the work that moves around it. */
export function Orbits() {
  return (
    <div aria-hidden className="relative grid place-items-center overflow-hidden max-lg:hidden">
      <i className="absolute size-[680px] rounded-full bg-radial from-primary-soft to-transparent to-70%" />
      {orbits.map(({ radius, start, apps }) => (
        <div key={radius} className="absolute rounded-full border" style={{ width: 2 * radius, height: 2 * radius }}>
          {apps.map((App, at) => {
            const angle = `${start + (at * 360) / apps.length}deg`
            const place = {
              left: `calc(50% + cos(${angle}) * ${radius}px)`,
              top: `calc(50% + sin(${angle}) * ${radius}px)`,
              animationDelay: `${(at + (radius > 200 ? 6 : 0)) * 90}ms`,
            } satisfies CSSProperties
            return (
              <span
                key={at}
                style={place}
                className={`auth-moon absolute grid size-[52px] -translate-1/2 place-items-center bg-bg-elevated shadow-float ${tones[at % 4]}`}
              >
                <App size={28} />
              </span>
            )
          })}
        </div>
      ))}
      <span className="relative grid size-[92px] place-items-center rounded-[26px] bg-bg-elevated shadow-float">
        <BrandMark className="size-[52px]" />
      </span>
    </div>
  )
}
