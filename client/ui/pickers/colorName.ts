import type { textIn } from '#client/ui/pickers/copy.ts'

const names = {
  '#ef4444': 'Red',
  '#f97316': 'Orange',
  '#f59e0b': 'Amber',
  '#eab308': 'Yellow',
  '#84cc16': 'Lime',
  '#22c55e': 'Green',
  '#10b981': 'Emerald',
  '#14b8a6': 'Teal',
  '#06b6d4': 'Cyan',
  '#0ea5e9': 'Sky blue',
  '#3b82f6': 'Blue',
  '#6366f1': 'Indigo',
  '#8b5cf6': 'Violet',
  '#a855f7': 'Purple',
  '#a78bfa': 'Lavender',
  '#d946ef': 'Fuchsia',
  '#ec4899': 'Pink',
  '#6d4aff': 'Deep violet',
  '#94a3b8': 'Gray',
} as const

/** A colour as people call it, so that it can be chosen without seeing it. */
export function colorName(color: string, t: ReturnType<typeof textIn>) {
  const name = names[color.toLowerCase() as keyof typeof names]
  return name ? t(name) : color
}
