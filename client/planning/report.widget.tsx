import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useText } from '#client/planning/copy.ts'
import type { ReportQuestion } from '#client/planning/reports/reportAddress.ts'
import { questionOfPreset } from '#client/planning/reports/reportPreset.ts'
import { RestrictedTask } from '#client/planning/reports/RestrictedTask.tsx'
import { useReportWords } from '#client/planning/reports/useReportWords.ts'
import { useWorkReport } from '#client/planning/reports/useWorkReport.ts'
import { PlanningSummary } from '#client/planning/shared/PlanningSummary.tsx'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import { useTaskPlaces } from '#client/tasks/shared/useTaskPlaces.ts'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { WidgetContent } from '#client/ui/widgets/WidgetContent.tsx'
import { WidgetCount } from '#client/ui/widgets/WidgetCount.tsx'
import type { WidgetProps } from '#client/ui/widgets/WidgetProps.ts'
import { WidgetRow } from '#client/ui/widgets/WidgetRow.tsx'
import { findStatusOption } from '#common/tasks/statusVocabulary.ts'

/** A report that somebody has pinned, as it stands now. */
export default function ReportWidget({ widget, rows }: WidgetProps) {
  const question = questionOfPreset(widget.report ?? {})
  return question.isPlanning ? (
    <PlanningSummary {...question} rows={rows} />
  ) : (
    <ReportedTasks key={getActiveWorkspaceId()} question={question} rows={rows} />
  )
}

function ReportedTasks({ question, rows }: { question: ReportQuestion; rows: number }) {
  const t = useText()
  const { day } = useReportWords()
  const { placeOf } = useTaskPlaces()
  const { answer, error, isDenied, reload } = useWorkReport(question, rows)
  return (
    <WidgetContent
      from={{ isLoading: !answer && !error && !isDenied, error, reload }}
      isFilled={!!answer?.total}
      empty={isDenied ? t('This report is not open to you.') : t('Nothing found.')}
    >
      {answer && <WidgetCount value={answer.total} />}
      {answer?.tasks.slice(0, rows).map(task => (
        <WidgetRow
          key={task.id}
          to={taskAddress(task.id)}
          mark={<StatusProgressCircle status={findStatusOption(placeOf(task).statuses, task)} />}
          title={task.title}
          detail={day(task.due_date)}
        />
      ))}
      {answer?.restricted_tasks.slice(0, rows - answer.tasks.length).map(({ list_name }, at) => (
        <div key={`restricted ${at}`} className="widget-row">
          <RestrictedTask listName={list_name} />
        </div>
      ))}
    </WidgetContent>
  )
}
