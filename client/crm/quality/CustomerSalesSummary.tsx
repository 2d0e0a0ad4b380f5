import { Link } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useTaskBackground } from '#client/core/tasks/useTaskBackground.ts'
import type { CustomerSectionProps } from '#client/crm/customers/shared/CustomerSection.ts'
import { WorkDate } from '#client/crm/links/shared/WorkDate.tsx'
import { useText } from '#client/crm/quality/copy.ts'
import { listNextWork } from '#client/crm/quality/data.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import { searchResultPath } from '#client/shell/shared/searchResultPath.ts'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'

/** The tasks and meetings that come next for a customer, as far as the person sees them. */
export default function CustomerSalesSummary({ customer: { id: customer_id }, profiles }: CustomerSectionProps) {
  const t = useText()
  const taskModalBackground = useTaskBackground()
  const { answer, error, reload } = useAnswer(
    () => listNextWork({ customer_id, __fresh: true }),
    ({ entity, id }, known = []) => entity === 'CrmRecord' || known.some(({ entity_id }) => entity_id === id),
    profiles.map(({ id }) => id).join(),
  )
  return (
    <RecordBlock
      title={t('Next tasks and meetings')}
      isWaiting={!answer && !error}
      count={answer?.length === 0 && t('No visible upcoming tasks or meetings.')}
    >
      <ErrorNotice error={answer ? undefined : error} onRetry={reload} />
      {!!answer?.length && (
        <ul>
          {answer.map(work => (
            <li key={work.entity_id} className="flex min-h-row items-center gap-md">
              <Link
                to={searchResultPath(work)}
                state={work.entity === 'Task' ? { taskModalBackground } : undefined}
                className="min-w-0 flex-1 truncate"
              >
                <bdi className="block truncate">{work.title}</bdi>
              </Link>
              <WorkDate value={work.due} />
            </li>
          ))}
        </ul>
      )}
    </RecordBlock>
  )
}
