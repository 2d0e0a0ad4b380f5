import { useEffect, useRef, useState } from 'react'
import { recordSectionsOf } from '#client/crm/records/page/recordSections.ts'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'
import { followSight } from '#client/ui/viewport/followSight.ts'

/** What other parts of the product add to the page of a record. */
export const RecordSections = ({ record, canEdit }: RecordSectionProps) =>
  recordSectionsOf(record.kind).map(section => (
    <NearSection key={section.key} section={section} record={record} canEdit={canEdit} />
  ))

interface NearSectionProps extends RecordSectionProps {
  section: ReturnType<typeof recordSectionsOf>[number]
}

/** Comes when somebody scrolls near it, and then stays. */
function NearSection({ section: { key, Section }, record, canEdit }: NearSectionProps) {
  const place = useRef<HTMLDivElement>(null)
  const [isNear, setIsNear] = useState(false)
  useEffect(() => {
    if (isNear) return
    return followSight(place.current!, ({ isIntersecting }) => isIntersecting && setIsNear(true), {
      rootMargin: '300px',
    })
  }, [isNear])
  return (
    <div ref={place} className="record-section">
      {isNear && (
        <LateContent name={key} place={() => null}>
          <Section record={record} canEdit={canEdit} />
        </LateContent>
      )}
    </div>
  )
}
