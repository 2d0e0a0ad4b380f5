/*
 * Shows one person's profile in a side sheet, with buttons to write to them, see their work report
 * or act on their membership. Name, roles, teams and status come from the directory row, while
 * phone, location, time zone and the like are read from their `User` record by email. Both sources
 * meet in `facts`, a list of labels and values from which empty entries drop out. The sheet has no
 * open state of its own and closes through `actions.closeProfile`.
 */
import type { ReactNode } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/people/copy.ts'
import { MemberActionsMenu } from '#client/people/MemberActionsMenu.tsx'
import { PersonStatus } from '#client/people/PeopleListRow.tsx'
import { BusinessRoleBadges, PeopleRoleBadge } from '#client/people/PeopleRoleBadge.tsx'
import type { MemberActions } from '#client/people/useMemberActions.tsx'
import { WorkReportLink } from '#client/planning/shared/WorkReportLink.tsx'
import { RiridaPlainChat } from '#client/ui/icons/RiridaPlainChat.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { SideSheet, SideSheetContent } from '#client/ui/kit/SideSheet.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import { isErased } from '#common/access/principals.ts'
import { isTimeZone } from '#common/core/text/intlFormatterPool.ts'
import type { PeopleRow } from '#common/people/peopleRows.ts'

interface PersonPanelProps {
  row: PeopleRow
  lastActive: string
  actions: MemberActions
}

/** Who somebody is: what they say of themselves, and what they are in the workspace. */
export function PersonPanel({ row, lastActive, actions }: PersonPanelProps) {
  const t = useText()
  const { formatDate } = useDates()
  // Whole minutes since the epoch, hence the factor of 60,000 that turns them into a date below.
  const minute = useMinute()
  const { name, email, avatar_url, teams, normalizedStatus } = row
  // A pending invitation passes null in place of a query; otherwise one record is asked for by
  // email.
  const { records } = useRecords('User', row.isPendingInvite ? null : { query: { email }, limit: 1 })
  // Before the record arrives, or if there is none, the empty object leaves these fields
  // undefined, and the panel shows just what the row knows.
  const { title, phone, location, timezone, bio } = records[0] ?? {}
  const isActive = normalizedStatus === 'ACTIVE'
  // Shown in this order, and only where the value is truthy. For a deactivated person `isActive &&
  // lastActive` is false, so that line vanishes together with its label. The time zone is checked
  // before formatting because `Intl` throws a `RangeError` for an unknown one. Phone numbers are
  // forced left to right, so that a right-to-left language does not move the plus sign.
  const facts: [label: string, value: ReactNode][] = [
    [t('Status'), <PersonStatus key="status" row={row} />],
    [t('Last active'), isActive && lastActive],
    [
      t('Role'),
      <span key="role" className="flex flex-wrap gap-xs">
        <PeopleRoleBadge member={row} />
        <BusinessRoleBadges posts={row.posts} />
      </span>,
    ],
    [t('Teams'), teams.length > 0 && <bdi>{teams.map(team => team.name).join(', ')}</bdi>],
    [t('Phone'), phone && <bdi dir="ltr">{phone}</bdi>],
    [t('Location'), location && <bdi>{location}</bdi>],
    [
      t('Local time'),
      timezone &&
        isTimeZone(timezone) &&
        formatDate(new Date(minute * 60_000), { timeZone: timezone, timeStyle: 'short' }),
    ],
  ]
  // Open for as long as it is mounted. Only a change to closed reaches `closeProfile`, upon which
  // the parent has to stop rendering the panel. Writing is offered for active people other than
  // the viewer.
  return (
    <SideSheet open onOpenChange={isOpen => isOpen || actions.closeProfile()}>
      <SideSheetContent>
        <DialogHeader>
          <Face name={name} src={avatar_url} size={56} />
          <DialogTitle>
            <bdi>{name}</bdi>
          </DialogTitle>
          <DialogDescription>
            {title && <bdi className="block">{title}</bdi>}
            {!isErased(email) && <bdi>{email}</bdi>}
          </DialogDescription>
        </DialogHeader>
        <div className="my-lg flex flex-wrap items-center gap-sm">
          {isActive && email !== actions.ownEmail && (
            <Button variant="outline" onClick={() => void actions.writeTo(row)}>
              <RiridaPlainChat size={16} />
              {t('Send a message')}
            </Button>
          )}
          {isActive && <WorkReportLink workspaceId={getActiveWorkspaceId()} email={email} />}
          <MemberActionsMenu row={row} actions={actions} />
        </div>
        <dl className="grid grid-cols-[auto_1fr] items-baseline gap-x-lg gap-y-sm">
          {facts.map(
            ([label, value]) =>
              value && (
                <div key={label} className="contents">
                  <dt className="text-muted">{label}</dt>
                  <dd className="min-w-0 wrap-anywhere">{value}</dd>
                </div>
              ),
          )}
        </dl>
        {bio && (
          <p dir="auto" className="mt-lg wrap-anywhere whitespace-pre-wrap">
            {bio}
          </p>
        )}
      </SideSheetContent>
    </SideSheet>
  )
}
