// Reckoning with colours as texts: `#rrggbb` in, `#rrggbb` or `rgba(…)` out. None of these ever fails.

interface Rgb {
  r: number
  g: number
  b: number
}

export const DEFAULT_ACCENT_COLOR = '#6D4AFF'

export function normalizeAccentHex(value: unknown, fallback = DEFAULT_ACCENT_COLOR) {
  const color = typeof value === 'string' ? value.trim() : ''
  return /^#[\da-f]{6}$/i.test(color) ? color.toUpperCase() : fallback
}

/** What is not six characters long reads as the product's ember. */
export function parseHexColor(value: string): Rgb {
  const digits = value.replace('#', '').trim()
  if (digits.length !== 6) return { r: 255, g: 107, b: 61 }
  const [r = 0, g = 0, b = 0] = [0, 2, 4].map(at => Number.parseInt(digits.slice(at, at + 2), 16) || 0)
  return { r, g, b }
}

export const toHexColor = ({ r, g, b }: Rgb) =>
  `#${[r, g, b]
    .map(part =>
      Math.min(Math.max(Math.round(part), 0), 255)
        .toString(16)
        .padStart(2, '0'),
    )
    .join('')}`

export function withAlpha(color: string, alpha: number) {
  const { r, g, b } = parseHexColor(color)
  return `rgba(${r}, ${g}, ${b}, ${alpha})`
}

/** Goes from `a` towards `b` by the given share. */
export function mixColors(a: string, b: string, share = 0.5) {
  const from = parseHexColor(a)
  const to = parseHexColor(b)
  const mix = (part: keyof Rgb) => from[part] + (to[part] - from[part]) * share
  return toHexColor({ r: mix('r'), g: mix('g'), b: mix('b') })
}

/** As WCAG 2 defines it: 0 for black, 1 for white. */
export function relativeBrightness(color: string) {
  const { r, g, b } = parseHexColor(color)
  const linear = (part: number) => {
    const share = part / 255
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4
  }
  return 0.2126 * linear(r) + 0.7152 * linear(g) + 0.0722 * linear(b)
}

function contrast(a: string, b: string) {
  const [dark = 0, light = 0] = [relativeBrightness(a), relativeBrightness(b)].sort((x, y) => x - y)
  return (light + 0.05) / (dark + 0.05)
}

/** Dark ink or white, whichever is easier to read on the colour. */
export function readableTextOnAccent(value: unknown) {
  const accent = normalizeAccentHex(value)
  return contrast(accent, '#000000') >= contrast(accent, '#FFFFFF') ? '#111827' : '#FFFFFF'
}

/** The same, and black where the ink is not dark enough for words. */
export function contrastTextColor(color: string) {
  const text = readableTextOnAccent(color)
  return text === '#FFFFFF' || contrast(text, color) >= 4.5 ? text : '#000000'
}

/** The colour as deep as it has to be to carry white words. */
export function accessibleActionColors(primary: string, hover = primary) {
  const deepen = (color: string) => {
    for (let percent = 0; percent < 100; percent++) {
      const deeper = mixColors(color, '#000000', percent / 100)
      if (contrast(deeper, '#FFFFFF') >= 5.5) return deeper
    }
    return '#000000'
  }
  const action = deepen(primary)
  const actionHover = deepen(hover)
  return {
    primary: action,
    primaryHover:
      relativeBrightness(actionHover) < relativeBrightness(action) ? actionHover : mixColors(action, '#000000', 0.08),
    onPrimary: '#FFFFFF',
  }
}
