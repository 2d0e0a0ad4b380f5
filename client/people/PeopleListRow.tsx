import { useText } from '#client/people/copy.ts'
import { MemberActionsMenu } from '#client/people/MemberActionsMenu.tsx'
import { PeopleRoleBadge } from '#client/people/shared/PeopleRoleBadge.tsx'
import type { MemberActions } from '#client/people/useMemberActions.tsx'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'
import { MoreCount } from '#client/ui/kit/MoreCount.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import { TableCell, TableRow } from '#client/ui/table/Table.tsx'
import type { PeopleRow } from '#common/people/peopleRows.ts'

interface PeopleListRowProps {
  row: PeopleRow
  lastActive: string
  actions: MemberActions
}

/** A person of the directory. */
export function PeopleListRow({ row, lastActive, actions }: PeopleListRowProps) {
  const t = useText()
  const { name, email, avatar_url, teams, normalizedStatus } = row
  const status = { ACTIVE: t('Active'), INVITED: t('Pending'), DEACTIVATED: t('Deactivated') }[normalizedStatus]
  return (
    <TableRow>
      <TableCell>
        <span className="flex min-w-0 items-center gap-sm py-xs">
          <Face name={name} src={avatar_url} size={28} />
          <span className="flex min-w-0 flex-col">
            <bdi className="truncate font-medium">{name}</bdi>
            {name !== email && <bdi className="truncate text-muted">{email}</bdi>}
          </span>
        </span>
      </TableCell>
      <TableCell>
        <PeopleRoleBadge member={row} />
      </TableCell>
      <TableCell>
        {teams[0] ? (
          <span className="flex items-center gap-xs" title={teams.map(team => team.name).join(', ')}>
            <bdi className="truncate">{teams[0].name}</bdi>
            <MoreCount count={teams.length - 1} />
          </span>
        ) : (
          <span className="whitespace-nowrap text-muted">{t('No team yet')}</span>
        )}
      </TableCell>
      <TableCell>
        <span className={`flex items-center gap-xs ${normalizedStatus === 'ACTIVE' ? '' : 'text-muted'}`}>
          {normalizedStatus === 'INVITED' && <RiridaMail size={14} aria-hidden />}
          {status}
        </span>
      </TableCell>
      <TableCell>{normalizedStatus === 'ACTIVE' && <span className="text-muted">{lastActive}</span>}</TableCell>
      <TableCell>{!row.isPendingInvite && <MemberActionsMenu row={row} actions={actions} />}</TableCell>
    </TableRow>
  )
}
