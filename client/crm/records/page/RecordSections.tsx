import { useRef } from 'react'
import { recordSectionsOf } from '#client/crm/records/page/recordSections.ts'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { useNamedConversation } from '#client/crm/records/shared/useNamedConversation.ts'
import { useNearness } from '#client/files/shared/useNearness.ts'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'

/** What other parts of the product add to the page of a record. */
export const RecordSections = ({ record, canEdit }: RecordSectionProps) =>
  recordSectionsOf(record).map(section => (
    <NearSection key={section.key} section={section} record={record} canEdit={canEdit} />
  ))

interface NearSectionProps extends RecordSectionProps {
  section: ReturnType<typeof recordSectionsOf>[number]
}

/** Comes when somebody scrolls near it, and then stays. What stands first comes at once, wherever they are: it tells of the whole record. */
function NearSection({ section: { key, order, hasConversations, Section }, record, canEdit }: NearSectionProps) {
  const place = useRef<HTMLDivElement>(null)
  const isNamed = !!useNamedConversation() && !!hasConversations
  const isNear = useNearness(place, '300px') || order === 0 || isNamed
  return (
    <div ref={place} className="record-section" data-far={!isNear || undefined}>
      {isNear && (
        <LateContent name={key} place={() => null} waiting={<span hidden className="record-block" data-waiting />}>
          <Section record={record} canEdit={canEdit} />
        </LateContent>
      )}
    </div>
  )
}
