import type { FeatureActivities } from '#client/crm/records/shared/ActivityView.ts'
import { RiridaHistory } from '#client/ui/icons/RiridaHistory.ts'
import type { CrmActivityEvent } from '#common/crm/records/timeline.ts'

function SourceEvent({ event: { source, event_type, summary, details } }: { event: CrmActivityEvent<'SOURCE_EVENT'> }) {
  return (
    <>
      <bdi className="text-muted">
        {source} · {event_type}
      </bdi>
      <p dir="auto">{summary}</p>
      {details && (
        <p dir="auto" className="whitespace-pre-line text-muted">
          {details}
        </p>
      )}
    </>
  )
}

export default {
  follows: ['CrmSourceEvent'],
  views: {
    SOURCE_EVENT: {
      nameOf: () => ['Source history', 'سابقه در برنامهٔ قبلی', 'Eski programdaki geçmiş'],
      iconOf: () => RiridaHistory,
      Content: SourceEvent,
    },
  },
} satisfies FeatureActivities
