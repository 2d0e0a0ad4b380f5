import '#client/crm/links/links.css'
import { useState } from 'react'
import { Link } from 'react-router'
import { useTaskBackground } from '#client/core/tasks/useTaskBackground.ts'
import { useToday } from '#client/core/text/clock.ts'
import { useDayLabel } from '#client/core/text/useDayLabel.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { connect } from '#client/crm/links/connect.tsx'
import { useText } from '#client/crm/links/copy.ts'
import { linkedKinds } from '#client/crm/links/linkedKinds.ts'
import { useRecordDates } from '#client/crm/records/shared/useRecordDates.ts'
import { searchResultPath } from '#client/shell/shared/searchResultPath.ts'
import { useFoundStatus } from '#client/tasks/shared/useFoundStatus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { MoreCount } from '#client/ui/kit/MoreCount.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { daysBetween, toDayKey } from '#common/core/days.ts'
import type { LinkedKind } from '#common/crm/links/records.ts'
import type { SearchResult } from '#common/search/results.ts'

/** So many show at first, and as many more each time that somebody asks for them. */
const PART = 20
const MOST_FACES = 3

interface ResourceRowsProps {
  record_id: string
  canEdit: boolean
  resources: readonly SearchResult[]
}

/** Connected work, the newest connection first: what it is called, who takes part, and when. */
export function ResourceRows({ record_id, canEdit, resources }: ResourceRowsProps) {
  const t = useText()
  const [shown, setShown] = useState(PART)
  const taskModalBackground = useTaskBackground()
  const statusOf = useFoundStatus()
  return (
    <>
      <ul className="connected-work">
        {resources.slice(0, shown).map(resource => {
          const { entity, entity_id, status } = resource
          const [label, Icon] = linkedKinds[entity as LinkedKind]
          const title = resource.title || t(label)
          return (
            <li key={entity_id}>
              {status ? (
                <StatusProgressCircle status={statusOf(resource)} size={16} aria-hidden />
              ) : (
                <Icon size={16} aria-hidden />
              )}
              <span className="sr-only">{t(label)}</span>
              <Link
                to={searchResultPath(resource)}
                state={entity === 'Task' ? { taskModalBackground } : undefined}
                dir="auto"
                className="truncate ltr:text-left rtl:text-right"
              >
                {title}
              </Link>
              <Faces emails={entity === 'ChatChannel' ? [] : (resource.people ?? [])} />
              <Due value={resource.due} />
              {canEdit && (
                <RiridaIconButton
                  label={`${t('Remove connection')}: ${title}`}
                  onClick={() => void connect({ record_id, resource, linked: false })}
                >
                  <CloseGlyph />
                </RiridaIconButton>
              )}
            </li>
          )
        })}
      </ul>
      {resources.length > shown && (
        <Button variant="ghost" size="sm" onClick={() => setShown(shown + PART)}>
          {t('Load more')}
        </Button>
      )}
    </>
  )
}

function Faces({ emails }: { emails: readonly string[] }) {
  const { everybody } = useMemberDirectory()
  const people = findProfiles(everybody, emails)
  const faces = people.length > MOST_FACES ? MOST_FACES - 1 : MOST_FACES
  return (
    <span className="connected-faces">
      {people.slice(0, faces).map(profile => (
        <PersonAvatar key={profile.email} profile={profile} size={20} title={personName(profile)} />
      ))}
      <MoreCount count={people.length - faces} data-tooltip={people.slice(faces).map(personName).join(', ')} />
    </span>
  )
}

/** A day, with the time if it is a moment, as the person reads the rest of the page. */
function Due({ value }: { value?: string | null }) {
  const today = useToday()
  const dayLabel = useDayLabel()
  const { day: dayOf } = useRecordDates(today)
  const { instant } = useCrmFormatters()
  if (!value) return <span />
  const isMoment = value.includes('T')
  const day = isMoment ? toDayKey(new Date(value)) : value
  return (
    <time dateTime={value}>
      {Math.abs(daysBetween(today, day)) < 2 ? dayLabel(day, today) : dayOf(day)}{' '}
      {isMoment && instant(value, { timeStyle: 'short' })}
    </time>
  )
}
