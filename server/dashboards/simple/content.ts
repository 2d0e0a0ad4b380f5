import { z } from 'zod'
import {
  HOME_PAGE,
  LONGEST_PAGE_TITLE,
  LONGEST_WIDGET_TITLE,
  MOST_CLOCKS,
  MOST_PAGES,
} from '#common/dashboards/simple/limits.ts'
import { CLOCK_FACES, MOST_WIDGETS } from '#common/dashboards/simple/widgets.ts'
import { wrongInput } from '#server/core/errors.ts'
import { id, timeZone } from '#server/core/inputs.ts'

const title = z.string().max(LONGEST_WIDGET_TITLE)
const upTo = (most: number) => z.int().min(1).max(most)

/** Screens find a page or a widget by its id. */
const listOf = <Item extends z.ZodType<{ id: string }>>(item: Item, most: number) =>
  z
    .array(item)
    .max(most)
    .refine(items => new Set(items.map(({ id }) => id)).size === items.length, 'Two of these have the same id.')

const widget = z.object({
  id,
  width: upTo(3),
  height: upTo(3),
  mobile: z.object({ width: upTo(2), height: upTo(3) }).optional(),
  title: title.optional(),
  variant: z.string().max(20).optional(),
  clocks: z
    .array(z.object({ zone: timeZone, face: z.enum(CLOCK_FACES) }))
    .max(MOST_CLOCKS)
    .optional(),
  chart: z
    .union([
      id,
      z.object({
        id: id.optional(),
        name: title.optional(),
        source: id.optional(),
        measure: id.optional(),
        group: id.optional(),
        display: id.optional(),
      }),
    ])
    .optional(),
  project: z.string().max(100).optional(),
  // What is asked of a report. The report itself says what it takes.
  report: z
    .record(z.string().max(40), z.union([z.string().max(4000), z.number(), z.boolean()]))
    .refine(report => Object.keys(report).length <= 30, 'This is too much for a report.')
    .optional(),
  libraryId: id.optional(),
  savedWidget: z.object({ app: id, widgetId: id, dashboardId: id }).optional(),
})
const widgets = listOf(widget, MOST_WIDGETS)
const page = z.object({
  id,
  title: z.string().trim().max(LONGEST_PAGE_TITLE),
  hidden: z.boolean(),
  widgets,
})
const pages = listOf(page, MOST_PAGES)
  .refine(([first]) => first?.id === HOME_PAGE, 'The overview has to come first.')
  .refine(([, ...others]) => others.every(({ title }) => title), 'A page needs a name.')

/** Names what lies there, and the workspace that it is about, if any. */
export const SCOPE =
  /^(?:(?<choice>mode|introduction-v1)|(?<layout>dashboard|app-layout|saved-chart|saved-report)-(?<workspace>[\w-]+)(?::.+)?)$/

const contents = {
  mode: z.boolean(),
  'introduction-v1': z.boolean(),
  dashboard: z.object({ pages }),
  'app-layout': z.object({ widgets }),
  'saved-chart': widget,
  'saved-report': widget,
}

/** What a browser wants to store there, as far as it belongs there. */
export function readContent(scope: string, value: unknown) {
  const { choice, layout } = SCOPE.exec(scope)!.groups!
  const { data, error } = contents[(choice ?? layout) as keyof typeof contents].safeParse(value)
  if (error) throw wrongInput(error.issues[0]!.message)
  return data
}
