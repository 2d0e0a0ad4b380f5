import { usePreference } from '#client/core/device/usePreference.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'
import { normalizeHexColor } from '#common/core/hexColor.ts'

const usual = ['#38bdf8', '#ffffff']
const most = 12

const readAll = (stored: unknown) => (stored && typeof stored === 'object' ? (stored as Record<string, unknown>) : {})

function colorsOf(stored: unknown) {
  const colors = [stored]
    .flat()
    .map(normalizeHexColor)
    .filter(color => color !== null)
  return colors.length ? colors.slice(0, most) : usual
}

/** The colours that a person has put together for tags, on this device. The newest stands first. */
export function useOwnColors() {
  const owner = getAccountId()
  const [all, change] = usePreference('ririda:task-tag-colors', readAll)
  const add = (color: string) =>
    change(all => ({ ...all, [owner]: [...new Set([color, ...colorsOf(all[owner])])].slice(0, most) }))
  return { colors: colorsOf(all[owner]), add }
}
