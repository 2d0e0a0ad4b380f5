import { deviceStorage } from '#client/core/session/deviceStorage.ts'
import {
  accessibleActionColors,
  contrastTextColor,
  mixColors,
  normalizeAccentHex,
  readableTextOnAccent,
  withAlpha,
} from '#client/ui/theme/colors.ts'
import { settingKey } from '#client/ui/theme/settingKey.ts'

export type ThemeShade = 'light' | 'dark'

interface WorkspaceColorScheme {
  primary: string
  primaryHover: string
  primarySoft: string
  /** Hue, saturation and lightness. */
  primaryHsl: string
}

const scheme = (primary: string, primaryHover: string, primarySoft: string, primaryHsl: string) => ({
  primary,
  primaryHover,
  primarySoft,
  primaryHsl,
})

export const workspaceColorSchemes = {
  ririda: {
    light: scheme('#FF6B3D', '#E85A2C', '#FFE5DC', '14 100% 62%'),
    dark: scheme('#FF7A59', '#FF9477', '#301812', '14 100% 67%'),
  },
  gray: {
    light: scheme('#6B7280', '#4B5563', '#E5E7EB', '220 9% 46%'),
    dark: scheme('#9CA3AF', '#D1D5DB', '#1F2937', '220 14% 65%'),
  },
  indigo: {
    light: scheme('#4F46E5', '#4338CA', '#E0E7FF', '244 75% 59%'),
    dark: scheme('#818CF8', '#A5B4FC', '#1E1B3A', '234 89% 74%'),
  },
  blue: {
    light: scheme('#2563EB', '#1D4ED8', '#DBEAFE', '221 83% 53%'),
    dark: scheme('#60A5FA', '#93C5FD', '#12243A', '213 94% 68%'),
  },
  pink: {
    light: scheme('#EC4899', '#DB2777', '#FCE7F3', '330 81% 60%'),
    dark: scheme('#F472B6', '#F9A8D4', '#3A1025', '330 81% 70%'),
  },
  violet: {
    light: scheme('#8B5CF6', '#7C3AED', '#EDE9FE', '258 90% 66%'),
    dark: scheme('#A78BFA', '#C4B5FD', '#2C1C4A', '258 90% 76%'),
  },
  orange: {
    light: scheme('#F97316', '#EA580C', '#FFE7CC', '24 95% 53%'),
    dark: scheme('#F59E0B', '#D97706', '#2A1F0A', '36 92% 50%'),
  },
  teal: {
    light: scheme('#0D9488', '#0F766E', '#CCFBF1', '175 84% 31%'),
    dark: scheme('#14B8A6', '#2DD4BF', '#0F2E2B', '174 84% 40%'),
  },
  emerald: {
    light: scheme('#10B981', '#059669', '#D1FAE5', '160 84% 39%'),
    dark: scheme('#34D399', '#6EE7B7', '#113428', '160 84% 52%'),
  },
} satisfies Record<string, Record<ThemeShade, WorkspaceColorScheme>>

export type ColorSchemeKey = keyof typeof workspaceColorSchemes

/** In the order in which people choose among them. The labels but the product's name are shown in their language. */
export const WORKSPACE_COLOR_SCHEME_CHOICES = (
  [
    ['ririda', 'Ririda'],
    ['gray', 'Gray'],
    ['indigo', 'Indigo'],
    ['blue', 'Blue'],
    ['pink', 'Pink'],
    ['violet', 'Violet'],
    ['orange', 'Orange'],
    ['teal', 'Teal'],
    ['emerald', 'Emerald'],
  ] as const
).map(([key, label]) => ({ key, label, color: workspaceColorSchemes[key].light.primary }))

/** A key as a person or a record may have written it; the fallback for what is none. */
export function normalizeColorScheme(value: unknown): ColorSchemeKey
export function normalizeColorScheme<Fallback>(value: unknown, fallback: Fallback): ColorSchemeKey | Fallback
export function normalizeColorScheme(value: unknown, fallback: unknown = 'ririda') {
  const key = settingKey(value)
  return Object.hasOwn(workspaceColorSchemes, key) ? key : fallback
}

export const workspaceColorSchemeKey = (workspaceId: string) => `workspaceColorScheme:${workspaceId}`

/** The scheme that this device keeps for a workspace, if it does. */
export const storedWorkspaceColorScheme = (workspaceId: string) =>
  workspaceId ? normalizeColorScheme(deviceStorage.get(workspaceColorSchemeKey(workspaceId)), null) : null

const blends = {
  light: { green: '#14B8A6', blue: '#2563EB', warm: '#E85A2C', yellow: '#EAB308' },
  dark: { green: '#22C55E', blue: '#60A5FA', warm: '#FFB08F', yellow: '#FACC15' },
}

/** The further colours of a scheme: beside its accent they still look like one family. */
export function deriveSchemeAccents({ primary, primaryHover }: WorkspaceColorScheme, mode: ThemeShade) {
  const isDark = mode === 'dark'
  const { green, blue, warm, yellow } = blends[mode]
  const secondaryAccent = mixColors(primary, green, isDark ? 0.55 : 0.48)
  const tertiaryAccent = mixColors(primary, blue, isDark ? 0.62 : 0.54)
  const quaternaryAccent = mixColors(primary, warm, isDark ? 0.48 : 0.42)
  const gradient = `linear-gradient(135deg, ${primary} 0%, ${primaryHover} 100%)`
  return {
    secondaryAccent,
    tertiaryAccent,
    quaternaryAccent,
    glow: withAlpha(primary, isDark ? 0.28 : 0.34),
    glowSoft: withAlpha(primary, isDark ? 0.18 : 0.22),
    focusRing: `0 0 0 4px ${withAlpha(primary, isDark ? 0.2 : 0.22)}`,
    accentShadowSoft: `0 16px 34px ${withAlpha(primary, isDark ? 0.22 : 0.18)}`,
    accentShadowStrong: `0 18px 40px ${withAlpha(primary, isDark ? 0.28 : 0.24)}`,
    accentInlineSoft: withAlpha(primary, isDark ? 0.16 : 0.12),
    accentInlineStrong: withAlpha(primary, isDark ? 0.22 : 0.18),
    accentTextStrong: primary,
    gradientPrimary: gradient,
    gradientPrimaryAlt: gradient,
    chart1: primary,
    chart2: tertiaryAccent,
    chart3: secondaryAccent,
    chart4: quaternaryAccent,
    chart5: mixColors(primary, yellow, 0.55),
    chartCursor: withAlpha(primary, isDark ? 0.1 : 0.08),
    chartTooltipBorder: withAlpha(primary, isDark ? 0.26 : 0.24),
  }
}

function schemeVariables(colors: WorkspaceColorScheme, mode: ThemeShade) {
  const derived = deriveSchemeAccents(colors, mode)
  const action = accessibleActionColors(colors.primary, colors.primaryHover)
  const valuesWithNames: [value: string, ...names: string[]][] = [
    [colors.primary, 'rd-primary', 'app-theme-primary', 'color-primary', 'workspace-accent', 'color-accent'],
    [colors.primarySoft, 'rd-primary-soft', 'app-theme-primary-soft', 'color-primary-soft'],
    [
      colors.primaryHover,
      'rd-primary-strong',
      'app-theme-primary-strong',
      'color-primary-hover',
      'workspace-accent-strong',
    ],
    [derived.accentInlineStrong, 'rd-primary-ring', 'accent-inline-strong'],
    [colors.primaryHsl, 'primary', 'ring', 'sidebar-primary'],
    [contrastTextColor(colors.primary), 'color-primary-foreground', 'color-onPrimary'],
    [contrastTextColor(colors.primaryHover), 'color-onPrimary-hover'],
    [action.primary, 'color-primary-action'],
    [action.primaryHover, 'color-primary-action-hover'],
    [action.onPrimary, 'color-onPrimary-action'],
    [derived.accentInlineSoft, 'workspace-accent-soft', 'color-accent-soft', 'accent-inline-soft'],
    [derived.glowSoft, 'workspace-accent-glow', 'color-glow-soft'],
    [derived.glow, 'color-glow'],
    [derived.secondaryAccent, 'color-secondary-accent'],
    [derived.tertiaryAccent, 'color-tertiary-accent'],
    [derived.gradientPrimary, 'gradient-primary'],
    [derived.gradientPrimaryAlt, 'gradient-primary-alt'],
    [derived.focusRing, 'shadow-focus-ring'],
    [derived.accentShadowSoft, 'shadow-accent-soft'],
    [derived.accentShadowStrong, 'shadow-accent-strong'],
    [derived.accentTextStrong, 'accent-text-strong'],
    [derived.chart1, 'workspace-chart-1', 'chart-1'],
    [derived.chart2, 'workspace-chart-2', 'chart-2'],
    [derived.chart3, 'workspace-chart-3', 'chart-3'],
    [derived.chart4, 'workspace-chart-4', 'chart-4'],
    [derived.chart5, 'workspace-chart-5', 'chart-5'],
    [derived.chartCursor, 'chart-cursor'],
    [derived.chartTooltipBorder, 'chart-tooltip-border'],
  ]
  return valuesWithNames.flatMap(([value, ...names]) => names.map(name => [`--${name}`, value] as const))
}

interface AppliedScheme {
  mode?: ThemeShade
  colorScheme: unknown
  enabled: boolean
}

/** Colours the whole page. What is no scheme leaves it in the colours of the style sheet. */
export function applyWorkspaceColorScheme({ mode = 'light', colorScheme, enabled }: AppliedScheme) {
  const { style } = document.documentElement
  const key = enabled ? normalizeColorScheme(colorScheme, null) : null
  const shade = mode === 'dark' ? 'dark' : 'light'
  for (const [name, value] of schemeVariables(workspaceColorSchemes[key ?? 'ririda'][shade], shade))
    if (key) style.setProperty(name, value)
    else style.removeProperty(name)
}

/** The style of one container that has a colour of its own, such as a picker that shows what it picks. */
export function scopedAccentVariables(value: unknown): Record<`--${string}`, string> {
  const color = normalizeAccentHex(value)
  const text = readableTextOnAccent(color)
  const strong = `color-mix(in srgb, ${color} 84%, #000000)`
  const soft = `color-mix(in srgb, ${color} 14%, var(--color-surface))`
  return {
    '--scoped-accent': color,
    '--scoped-accent-foreground': text,
    '--rd-primary': color,
    '--rd-primary-strong': strong,
    '--rd-primary-soft': soft,
    '--rd-primary-ring': `color-mix(in srgb, ${color} 22%, transparent)`,
    '--workspace-accent': color,
    '--workspace-accent-strong': strong,
    '--workspace-accent-soft': soft,
    '--color-primary': color,
    '--color-primary-hover': strong,
    '--color-primary-soft': soft,
    '--color-primary-foreground': text,
    '--color-onPrimary': text,
    '--color-onPrimary-hover': text,
    '--color-accent': color,
    '--color-accent-soft': soft,
    '--gradient-primary': color,
    '--gradient-primary-alt': strong,
    // The page has worked these out already, from its own accent.
    '--color-primary-action': accessibleActionColors(color).primary,
    '--rd-primary-text': `oklch(from ${color} var(--rd-tone-lightness) c h)`,
    '--rd-focus': `oklch(from ${color} var(--rd-tone-lightness) c h)`,
  }
}
