import { useState } from 'react'
import { useText } from '#client/calendar/booking/copy.ts'
import { ReservationDialog } from '#client/calendar/booking/ReservationDialog.tsx'
import { cancelCalendarReservation } from '#client/calendar/booking/shared/data.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { entities } from '#client/core/data/entities.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { AddByName } from '#client/ui/editors/AddByName.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { useRemovalConfirmation } from '#client/ui/feedback/useRemovalConfirmation.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { RecordOf } from '#common/core/records.ts'

/** What the workspace shares, each with who has it when. */
export function Resources() {
  const t = useText()
  const { confirmRemoval } = useRemovalConfirmation()
  const canManage = useWorkspaceAccess().may('members.manage', 'roles.manage', 'sharing.manage')
  const [since] = useState(() => new Date().toISOString())
  const [reserved, reserve] = useState<RecordOf<'CalendarResource'>>()
  const { records: resources, ...reading } = useRecords('CalendarResource', { sort: 'name' }, { isWhole: true })
  const reservations = useRecords(
    'CalendarReservation',
    { where: [{ field: 'end_at', texts: [since, ''], isRange: true }], sort: 'start_at', limit: 200 },
    { isWhole: true },
  )

  async function remove({ id, name }: RecordOf<'CalendarResource'>) {
    if (await confirmRemoval(name, t('Its reservations go with it.')))
      await attempt(() => entities.CalendarResource.delete(id), { failed: t('It was not removed') })
  }
  const error = reading.error ?? reservations.error
  if (error || (reading.isLoading && !resources.length))
    return (
      <UnreadRecords
        error={error}
        reload={() => {
          reading.reload()
          reservations.reload()
        }}
      />
    )
  return (
    <>
      {resources.length ? (
        <ul className="scheduling-rows">
          {resources.map(resource => (
            <li key={resource.id}>
              <b>
                <bdi>{resource.name}</bdi>
              </b>
              <Button variant="secondary" size="sm" onClick={() => reserve(resource)}>
                {t('Reserve')}
              </Button>
              {canManage && (
                <RiridaIconButton label={`${t('Remove')}: ${resource.name}`} onClick={() => void remove(resource)}>
                  <RiridaTrash size={16} />
                </RiridaIconButton>
              )}
              <ReservationRows
                reservations={reservations.records.filter(({ resource_id }) => resource_id === resource.id)}
                canManage={canManage}
              />
            </li>
          ))}
        </ul>
      ) : (
        <AppEmptyState
          title={t('Nothing to reserve yet')}
          description={t('Admins add rooms and devices here, and everybody can reserve them.')}
        />
      )}
      {canManage && (
        <AddByName label={t('New room or device')} add={name => entities.CalendarResource.create({ name })} />
      )}
      {reserved && <ReservationDialog resource={reserved} onClose={() => reserve(undefined)} />}
    </>
  )
}

interface ReservationRowsProps {
  reservations: RecordOf<'CalendarReservation'>[]
  canManage: boolean
}

function ReservationRows({ reservations, canManage }: ReservationRowsProps) {
  const t = useText()
  const { formatDate } = useDates()
  const { members } = useMemberDirectory()
  const own = useAuth().user?.email
  const time = (at: string) => formatDate(at, { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' })
  if (!reservations.length) return null
  return (
    <ul>
      {reservations.map(({ id, title, start_at, end_at, user_email }) => {
        const day = formatDate(start_at, { weekday: 'short', month: 'short', day: 'numeric' })
        return (
          <li key={id}>
            <span>
              {day} · {time(start_at)} – {time(end_at)}
              <small>
                <bdi>{title}</bdi> · <bdi>{personName(findProfiles(members, [user_email])[0]!)}</bdi>
              </small>
            </span>
            {(canManage || user_email === own) && (
              <RiridaIconButton
                label={`${t('Cancel reservation')}: ${title}`}
                onClick={() =>
                  void attempt(() => cancelCalendarReservation({ reservation_id: id }), {
                    failed: t('The reservation was not cancelled'),
                  })
                }
              >
                <RiridaClose size={14} />
              </RiridaIconButton>
            )}
          </li>
        )
      })}
    </ul>
  )
}
