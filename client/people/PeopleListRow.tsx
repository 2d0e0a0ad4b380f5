/*
 * Draws one person of the directory, as a card for phones or as a table row for wider windows.
 * Both are put together from the same parts: the status, the address, the role badges and the
 * actions menu. Neither keeps state: pressing the person hands the row to `actions.openProfile`,
 * and the owner of `actions` decides what opens. `PersonStatus` is exported because the profile
 * panel shows the same wording.
 */
import { useText } from '#client/people/copy.ts'
import { MemberActionsMenu } from '#client/people/MemberActionsMenu.tsx'
import { BusinessRoleBadges, PeopleRoleBadge } from '#client/people/PeopleRoleBadge.tsx'
import type { MemberActions } from '#client/people/useMemberActions.tsx'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'
import { MoreCount } from '#client/ui/kit/MoreCount.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import { TableCell, TableRow } from '#client/ui/table/Table.tsx'
import { isErased } from '#common/access/principals.ts'
import type { PeopleRow } from '#common/people/peopleRows.ts'

interface PeopleListRowProps {
  row: PeopleRow
  /**
   * Finished text, worked out by the caller. The card and the row both leave it out for people who
   * are not active.
   */
  lastActive: string
  actions: MemberActions
}

/** Whether somebody is there, is expected, or has left. */
export function PersonStatus({ row: { normalizedStatus, isInviteOver } }: Pick<PeopleListRowProps, 'row'>) {
  const t = useText()
  // An ended invitation is tested before the status, as its status can still be `INVITED`: such a
  // row keeps the envelope but reads "Invitation ended" instead of "Pending".
  return (
    <span className={`inline-flex items-center gap-xs ${normalizedStatus === 'ACTIVE' ? '' : 'text-muted'}`}>
      {normalizedStatus === 'INVITED' && <RiridaMail size={14} aria-hidden />}
      {isInviteOver
        ? t('Invitation ended')
        : { ACTIVE: t('Active'), INVITED: t('Pending'), DEACTIVATED: t('Deactivated') }[normalizedStatus]}
    </span>
  )
}

/** Stands below their name, unless it is the same or leads nowhere any more. */
const showAddress = ({ name, email }: PeopleRow) =>
  name !== email && !isErased(email) && <bdi className="truncate text-muted">{email}</bdi>

/** A person of the directory, on a phone. */
export function PersonCard({ row, lastActive, actions }: PeopleListRowProps) {
  const { name, avatar_url, posts } = row
  const isActive = row.normalizedStatus === 'ACTIVE'
  // The menu stands beside the profile button and not inside it, since HTML allows no button
  // within a button. `min-w-0` lets the flex children shrink, without which long names would push
  // the menu out instead of being truncated.
  return (
    <li className="border-border flex items-start gap-sm border-b py-md last:border-0">
      <button
        type="button"
        className="flex min-w-0 flex-1 items-start gap-md text-start"
        onClick={() => actions.openProfile(row)}
      >
        <Face name={name} src={avatar_url} size={40} />
        <span className="flex min-w-0 flex-1 flex-col">
          <bdi className="truncate type-reading font-medium">{name}</bdi>
          {showAddress(row)}
          <span className="text-muted">
            <PersonStatus row={row} />
            {isActive && lastActive && <span className="whitespace-nowrap"> · {lastActive}</span>}
          </span>
          <span className="mt-xs flex flex-wrap gap-xs">
            <PeopleRoleBadge member={row} />
            <BusinessRoleBadges posts={posts} />
          </span>
        </span>
      </button>
      <MemberActionsMenu row={row} actions={actions} />
    </li>
  )
}

/** The same in the table of wider windows. */
export function PeopleListRow({
  row,
  areTeamsUnread,
  lastActive,
  actions,
}: PeopleListRowProps & { areTeamsUnread: boolean }) {
  const t = useText()
  const { name, avatar_url, teams, normalizedStatus } = row
  // The six cells follow the order of the header cells in `PeopleDirectory`, so a column has to be
  // added or moved in both. Of several teams the first is named and the rest counted: three teams
  // give one name and a count of 2, with all names in the tooltip. Without a team the cell says so
  // only if teams were loaded; while `areTeamsUnread` is set it stays empty, because the absence
  // proves nothing.
  return (
    <TableRow>
      <TableCell>
        <button
          type="button"
          className="flex max-w-[320px] min-w-0 items-center gap-sm py-xs text-start"
          onClick={() => actions.openProfile(row)}
        >
          <span className="sr-only">{t('View profile')}</span>
          <Face name={name} src={avatar_url} size={28} />
          <span className="flex min-w-0 flex-col">
            <bdi className="truncate font-medium">{name}</bdi>
            {showAddress(row)}
          </span>
        </button>
      </TableCell>
      <TableCell>
        <span className="flex max-w-[240px] flex-wrap gap-xs">
          <PeopleRoleBadge member={row} />
          <BusinessRoleBadges posts={row.posts} />
        </span>
      </TableCell>
      <TableCell>
        {teams[0] ? (
          <span className="flex max-w-[200px] items-center gap-xs" title={teams.map(team => team.name).join(', ')}>
            <bdi className="truncate">{teams[0].name}</bdi>
            <MoreCount count={teams.length - 1} />
          </span>
        ) : (
          !areTeamsUnread && <span className="whitespace-nowrap text-muted">{t('No team yet')}</span>
        )}
      </TableCell>
      <TableCell>
        <PersonStatus row={row} />
      </TableCell>
      <TableCell>{normalizedStatus === 'ACTIVE' && <span className="text-muted">{lastActive}</span>}</TableCell>
      <TableCell>
        <MemberActionsMenu row={row} actions={actions} />
      </TableCell>
    </TableRow>
  )
}
