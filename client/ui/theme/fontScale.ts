import { settingKey } from '#client/ui/theme/settingKey.ts'

declare global {
  interface DocumentEventMap {
    'ririda:font-scale-changed': CustomEvent<{ key: string; rootSize: number }>
  }
}

export interface FontScaleStep {
  key: string
  /** The size of the page's text in pixels, from which all other sizes follow. */
  rootSize: number
}

const normal: FontScaleStep = { key: 'normal', rootSize: 16 }

export const FONT_SCALE_STEPS: FontScaleStep[] = [
  { key: 'small', rootSize: 15 },
  normal,
  { key: 'large', rootSize: 18 },
  { key: 'larger', rootSize: 20 },
  { key: 'largest', rootSize: 23 },
]

export function findFontScaleStep(value: unknown) {
  const key = settingKey(value)
  return FONT_SCALE_STEPS.find(step => step.key === key)
}

const decimals = (value: number, places: number) => String(Number(value.toFixed(places)))

/** Controls and labels of a fixed size grow by at most 4 px: a rail or a toolbar has no more room than that. */
const scaledSizes: [name: string, base: number, share: number, minimum: number][] = [
  ['--rd-scaled-control-font', 12, 1, 9.5],
  ['--rd-scaled-control-font-xs', 10.5, 0.75, 8.5],
  ['--rd-scaled-control-font-sm', 12.3, 0.9, 9.5],
  ['--rd-scaled-body-sm', 12, 1, 10],
  ['--rd-scaled-heading', 18, 1, 14],
  ['--rd-scaled-rail-label', 9.5, 0.45, 8],
  ['--rd-scaled-control-h', 34, 1, 28],
  ['--rd-scaled-control-sm-h', 24, 0.75, 20],
  ['--rd-scaled-icon', 15, 0.75, 12],
  ['--rd-chart-axis-font', 11, 0.75, 8.5],
]

export function applyFontScale(key = 'normal', page: Document = document) {
  const step = findFontScaleStep(key) ?? normal
  const root = page.documentElement
  const { rootSize } = step
  const delta = rootSize - normal.rootSize
  const growth = Math.min(Math.max(delta, -4), 4)

  for (const name of ['--app-font-root', '--app-font-effective', '--rd-font-root'])
    root.style.setProperty(name, `${rootSize}px`)
  root.style.setProperty('--rd-scale-delta', `${decimals(delta, 2)}px`)
  root.style.setProperty('--rd-scale-factor', decimals(rootSize / normal.rootSize, 3))
  for (const [name, base, share, minimum] of scaledSizes)
    root.style.setProperty(name, `${decimals(Math.max(minimum, base + growth * share), 2)}px`)

  root.style.fontSize = `${rootSize}px`
  root.dataset.fontScale = step.key
  root.dataset.fontRootPx = String(rootSize)
  page.dispatchEvent(new CustomEvent('ririda:font-scale-changed', { detail: { key: step.key, rootSize } }))
  return step
}
