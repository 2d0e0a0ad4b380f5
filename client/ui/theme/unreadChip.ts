import { relativeBrightness } from '#client/ui/theme/colors.ts'
import { settingKey } from '#client/ui/theme/settingKey.ts'

/** What people can choose for the numbers that tell of something new. */
export const UNREAD_CHIP_COLORS = [
  { key: 'default', color: '#555555' },
  { key: 'ember', color: '#FF6B3D' },
  { key: 'red', color: '#C53A40' },
  { key: 'blue', color: '#2563EB' },
  { key: 'green', color: '#0F8A5F' },
  { key: 'violet', color: '#7C3AED' },
  { key: 'yellow', color: '#FACC15' },
]

export function normalizeUnreadChipColor(value: unknown) {
  const key = settingKey(value)
  return UNREAD_CHIP_COLORS.some(option => option.key === key) ? key : 'default'
}

export function unreadChipStyle(key: string) {
  const color = UNREAD_CHIP_COLORS.find(option => option.key === key)?.color ?? '#555555'
  return {
    color,
    border: key === 'default' ? '#151515' : `color-mix(in srgb, ${color} 48%, #151515)`,
    text: relativeBrightness(color) > 0.18 ? '#151515' : '#ffffff',
  }
}
