/*
 * Shows the answer to a planning query inside a widget, either as a few lines or as figures with
 * charts. PlanningSummary fills in the question, fetches the answer and decides between the two by
 * whether `rows` is given. Links and figures share one way to build an address: a patch laid over
 * the current query, with the same scope and relation. Charts and the sprint report come through
 * dynamic imports, apart from the code of the widget.
 */
import '#client/planning/reports/reports.css'
import { useNavigate } from 'react-router'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/planning/copy.ts'
import { PlanningMetrics } from '#client/planning/reports/PlanningMetrics.tsx'
import { planningViews } from '#client/planning/reports/planningViews.ts'
import { type PlanningQuestion, usePlanningAnswer } from '#client/planning/reports/usePlanningAnswer.ts'
import { useReportWords } from '#client/planning/reports/useReportWords.ts'
import { planningReportAddress } from '#client/planning/shared/planningReportAddress.ts'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import { WidgetContent } from '#client/ui/widgets/WidgetContent.tsx'
import { WidgetRow } from '#client/ui/widgets/WidgetRow.tsx'
import { formatNumber } from '#common/core/text/numbers.ts'
import { planningLabelFor } from '#common/planning/planningLabels.ts'
import type { PlanningQuery } from '#common/planning/planningQuery.ts'
import type { PlanningReport, SprintReport as Sprint } from '#common/planning/planningReport.ts'

const PlanningCharts = lazyPage(() => import('#client/planning/reports/PlanningCharts.tsx'), 'PlanningCharts')
const SprintReport = lazyPage(() => import('#client/planning/reports/SprintReport.tsx'), 'SprintReport')

/**
 * Scope, relation and subtasks may be left out, and get their defaults in the component.
 */
interface PlanningSummaryProps extends Partial<PlanningQuestion> {
  query: PlanningQuery
  /** For how many lines there is room, where that is little. */
  rows?: number
}

/** A view of planned work outside its report. Each number leads there. */
export function PlanningSummary({ rows, query, ...others }: PlanningSummaryProps) {
  const t = useText()
  const navigate = useNavigate()
  // What the caller gives comes last and so wins over these defaults.
  const question = { scope: { kind: 'default' }, relation: 'assigned', include_subtasks: true, ...others } as const
  // The number of lines is also how many tasks are asked for. Without it one is enough to ask for,
  // since the figures do not come from `rows`.
  const report = usePlanningAnswer({ ...question, query }, rows ?? 1)
  const { answer, error, isDenied, reload } = report
  // The patch comes after the query, so that a chosen signal replaces the one in it while
  // everything else is kept.
  const addressOf = (patch: PlanningQuery) =>
    planningReportAddress({ workspace_id: getActiveWorkspaceId(), ...question }, { ...query, ...patch })
  const ask = (patch: PlanningQuery) => void navigate(addressOf(patch))
  // The same default as in usePlanningAnswer, so that the lines fit the view that was asked for.
  const { view = 'health' } = query
  return (
    <WidgetContent
      from={{ isLoading: !answer && !error && !isDenied, error, reload }}
      isFilled={!!answer && (answer.total > 0 || !!answer.sprint)}
      empty={isDenied ? t('This report is not open to you.') : t('Nothing found.')}
    >
      {answer && rows !== undefined && <Lines report={answer} view={view} limit={rows} addressOf={addressOf} />}
      {answer && rows === undefined && (
        <div className="report-body">
          {view === 'sprint' ? (
            answer.sprint && <SprintReport report={answer.sprint} unit={query.unit} />
          ) : (
            <>
              <PlanningMetrics report={answer} query={query} ask={ask} choose={ask} />
              <PlanningCharts report={answer} query={{ ...answer.query, ...query }} ask={ask} />
            </>
          )}
        </div>
      )}
    </WidgetContent>
  )
}

interface LinesProps {
  report: PlanningReport
  view: NonNullable<PlanningQuery['view']>
  limit: number
  addressOf: (patch: PlanningQuery) => string
}

/**
 * The order decides which parts are seen where there is little room: with a limit of 3 these are
 * committed, added and completed. `satisfies` checks the names against the sprint but keeps them
 * literal.
 */
const partsOfSprint = ['committed', 'added', 'completed', 'remaining', 'removed'] as const satisfies (keyof Sprint)[]

/**
 * Draws tasks for a gantt view, the parts of a sprint where the answer has one, and otherwise the
 * signals of the view.
 */
function Lines({ report, view, limit, addressOf }: LinesProps) {
  const { language } = useLanguage()
  const { day } = useReportWords()
  const say = planningLabelFor(language)
  const { signals, sprint } = report
  // These rows need no cutting here, as the same limit went into the request.
  if (view === 'gantt')
    return report.rows.map(task => (
      <WidgetRow key={task.id} to={taskAddress(task.id)} title={task.title} detail={day(task.due)} />
    ))
  // The presence of a sprint decides, not the name of the view. Its lines all lead to the
  // unchanged query, while a signal line adds its own signal. A signal that the answer does not
  // mention counts as 0.
  const counts = sprint
    ? partsOfSprint.map(part => ({ key: part, count: sprint[part].tasks, to: addressOf({}) }))
    : planningViews[view].signals.map(key => ({ key, count: signals[key] ?? 0, to: addressOf({ signal: key }) }))
  return counts
    .slice(0, limit)
    .map(({ key, count, to }) => (
      <WidgetRow key={key} to={to} title={say(key)} detail={formatNumber(count, language)} />
    ))
}
