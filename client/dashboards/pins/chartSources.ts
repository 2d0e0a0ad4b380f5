import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { ChartSource } from '#client/ui/sections/ChartSource.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import type { PinSource } from '#common/dashboards/simple/widgets.ts'

const files = import.meta.glob<ChartSource>('../../**/*.chartSource.ts', { import: 'default', eager: true })
const chartSources = Object.values(files)

/** Whose changes let a chart be counted again. */
export const kindsCountedBy = (source: string) => chartSources.find(each => each.source === source)?.kinds

/** How a chart of another application is asked for. */
export type SourceChartSpec = Exclude<NonNullable<PinSource['chart']>, string>

/** The applications of which somebody can make charts, and what these are called. */
export function useChartSources() {
  const { isAppVisible, canAccessApp } = useWorkspaceAccess()
  const { language } = useLanguage()
  const say = (names: ChartSource['name'] | undefined) => (names ? pickLanguageText(language, ...names) : '')
  const sources = chartSources.filter(({ source }) => isAppVisible(source) && canAccessApp(source))
  return {
    sources,
    say,
    titleOf: ({ name, source, measure = '', group = '' }: SourceChartSpec) => {
      const offered = chartSources.find(each => each.source === source)
      return name || `${say(offered?.measures[measure]?.name)} · ${say(offered?.groups[group])}`
    },
  }
}
