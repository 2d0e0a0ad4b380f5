/*
 * Lays out the planning report: a tab for each view, the filters, and below them the figures,
 * charts and tasks of the chosen view. The query in the address is the source of truth: each
 * filter, tab or figure calls ask, which merges a patch and passes it to change, and the new
 * question then brings a new answer. Filters stay in place while there is no answer, so a question
 * that cannot be read can still be altered. The entry of the view in planningViews decides whether
 * charts and a task table appear.
 */
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/planning/copy.ts'
import { PeopleNames } from '#client/planning/reports/PeopleNames.tsx'
import { PlanningFilters } from '#client/planning/reports/PlanningFilters.tsx'
import { PlanningMetrics } from '#client/planning/reports/PlanningMetrics.tsx'
import { PlanningTasks } from '#client/planning/reports/PlanningTasks.tsx'
import { planningViews } from '#client/planning/reports/planningViews.ts'
import type { AddressPatch, ReportQuestion } from '#client/planning/reports/reportAddress.ts'
import { UnreadReport } from '#client/planning/reports/UnreadReport.tsx'
import { usePlanningAnswer } from '#client/planning/reports/usePlanningAnswer.ts'
import { useTasksBelow } from '#client/planning/reports/useTasksBelow.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Tab, TabList, TabPanel, Tabs } from '#client/ui/kit/Tabs.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'
import { planningLabelFor } from '#common/planning/planningLabels.ts'
import { PLANNING_VIEWS, type PlanningQuery } from '#common/planning/planningQuery.ts'
import { planningParameters } from '#common/planning/reportParameters.ts'

/**
 * Loaded only when a view first draws them; meanwhile LateContent stands around them with a
 * skeleton to show.
 */
const PlanningCharts = lazyPage(() => import('#client/planning/reports/PlanningCharts.tsx'), 'PlanningCharts')
const SprintReport = lazyPage(() => import('#client/planning/reports/SprintReport.tsx'), 'SprintReport')
const PlanningGantt = lazyPage(() => import('#client/planning/reports/PlanningGantt.tsx'), 'PlanningGantt')

/** What one view asks, and another does not. */
const ownOfView: PlanningQuery = {
  basis: undefined,
  signal: undefined,
  also: undefined,
  chart: undefined,
  chart_label: undefined,
  detail: undefined,
  capacity_person: undefined,
  group: undefined,
}

interface PlanningReportProps {
  /**
   * Holds the planning query and, beside it, whether subtasks count.
   */
  question: ReportQuestion
  /**
   * Takes address parameters, not a query. Planning patches are translated by ask, while the
   * subtasks switch writes directly: null when they are included, 0 when they are not.
   */
  change: (patch: AddressPatch) => void
}

/** Whether the work will hold what was planned, seen from ten sides. */
export function PlanningReport({ question, change }: PlanningReportProps) {
  const t = useText()
  const { language } = useLanguage()
  const say = planningLabelFor(language)
  const { include_subtasks, query } = question
  // The fallback has to match the one in PlanningMetrics, or an address without a view would mix
  // two views.
  const { view = 'health' } = query
  const plan = planningViews[view]
  /** Whose work the view is about, if not everybody's. */
  const worker = query.detail === 'capacity' ? query.capacity_person : undefined

  // The Gantt view passes the larger number because its chart gets no loadMore and can draw just
  // the rows in the answer, whereas the table can ask for more.
  const report = usePlanningAnswer(question, view === 'gantt' ? 500 : 50)
  const { answer } = report
  /** With what the server has filled in. */
  const asked = { ...answer?.query, ...query }
  // The patch is laid over the query from the address, not over the one completed by the server,
  // so defaults are not written into the address. A key that is present but undefined overwrites
  // the old value: this is how changing the tab clears what belonged to the last view, and how
  // "Everybody" lets go of a person.
  const ask = (patch: PlanningQuery) => change(planningParameters({ ...query, ...patch }))
  const tasks = useTasksBelow(answer)
  // For figures and charts that stand for tasks: it asks like ask and then shows the list below.
  // PlanningCharts gets this one under the name ask.
  const choose = (patch: PlanningQuery) => {
    ask(patch)
    tasks.show()
  }

  return (
    <Tabs value={view} onValueChange={view => ask({ ...ownOfView, view: view as typeof query.view })}>
      <TabList aria-label={say('planning')}>
        {PLANNING_VIEWS.map(view => (
          <Tab key={view} value={view}>
            {say(view)}
          </Tab>
        ))}
      </TabList>
      <TabPanel value={view} className="report-body" aria-busy={report.isOld}>
        <PlanningFilters
          query={asked}
          choices={answer?.choices}
          ask={ask}
          includesSubtasks={include_subtasks}
          onIncludeSubtasks={isIncluded => change({ subtasks: isIncluded ? null : 0 })}
        />
        {answer ? (
          <LateContent name={view} waiting={<ContentSkeleton variant="dashboard" compact />}>
            {worker && (
              <div className="report-worker">
                <PeopleNames emails={[worker]} />
                <Button
                  variant="link"
                  onClick={() => ask({ detail: undefined, capacity_person: undefined, person: undefined })}
                >
                  {t('Everybody')}
                </Button>
              </div>
            )}
            <PlanningMetrics report={answer} query={asked} ask={ask} choose={choose} />
            {view === 'sprint' && answer.sprint && <SprintReport report={answer.sprint} unit={query.unit} />}
            {view === 'gantt' && <PlanningGantt report={answer} />}
            {plan.measure && <PlanningCharts report={answer} query={asked} ask={choose} />}
            {plan.columns.length > 0 && (
              <section {...tasks.section} aria-label={t('Tasks')}>
                <PlanningTasks report={answer} plan={plan} query={asked} loadMore={report.loadMore} />
              </section>
            )}
          </LateContent>
        ) : (
          <UnreadReport {...report} />
        )}
      </TabPanel>
    </Tabs>
  )
}
