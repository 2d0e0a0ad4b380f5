import { useRef, useState } from 'react'
import { recordSectionsOf } from '#client/crm/records/page/recordSectionsOf.ts'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { useNamedConversation } from '#client/crm/records/shared/useNamedConversation.ts'
import { useNearness } from '#client/files/shared/useNearness.ts'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'

/** What other parts of the product add to the page of a record. */
export function RecordSections({ record, canEdit }: RecordSectionProps) {
  const sections = recordSectionsOf(record)
  const [atFirst] = useState(sections)
  return sections.map(section => (
    <NearSection
      key={section.key}
      section={section}
      isNew={!atFirst.includes(section)}
      record={record}
      canEdit={canEdit}
    />
  ))
}

interface NearSectionProps extends RecordSectionProps {
  section: ReturnType<typeof recordSectionsOf>[number]
  /** It has come to a page that was open, where somebody may have read on past its place: nobody would scroll near it. */
  isNew: boolean
}

/** Comes when somebody scrolls near it, and then stays. What stands first comes at once, wherever they are: it tells of the whole record. */
function NearSection({ section: { key, order, hasConversations, Section }, isNew, record, canEdit }: NearSectionProps) {
  const place = useRef<HTMLDivElement>(null)
  const isNamed = !!useNamedConversation() && !!hasConversations
  const isNear = useNearness(place, '300px') || order === 0 || isNamed || isNew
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
