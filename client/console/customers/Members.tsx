import { useState } from 'react'
import { Link } from 'react-router'
import { consoleSections } from '#client/console/consoleSections.ts'
import { AccountActions } from '#client/console/customers/AccountActions.tsx'
import { useText } from '#client/console/customers/copy.ts'
import { MemberAccessExplanation } from '#client/console/customers/MemberAccessExplanation.tsx'
import { PersonName } from '#client/console/customers/PersonName.tsx'
import { StatusBadge } from '#client/console/customers/StatusBadge.tsx'
import { platformAdmin } from '#client/console/data.ts'
import { SearchableTable } from '#client/console/shared/SearchableTable.tsx'
import { useOperatorRole } from '#client/console/shared/useOperatorRole.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useRemoteSupportRequest } from '#client/remote/shared/useRemoteSupportRequest.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { TableCell, TableRow } from '#client/ui/table/Table.tsx'
import { mayOperate } from '#common/access/operators.ts'
import type { Member, WorkspaceDetail } from '#common/console/functions.ts'
import { localizedRoleName } from '#common/roles/roleNames.ts'

const hasHelpDesk = consoleSections.some(({ key }) => key === 'support')

/** Who is in a workspace or invited, and what an operator can do for them. */
export function Members({ workspace }: { workspace: WorkspaceDetail }) {
  const t = useText()
  const [explained, setExplained] = useState<Member>()
  return (
    <>
      <SearchableTable
        searchLabel={t('Search members')}
        emptyText={t('Nobody is in this workspace')}
        columns={[t('Person'), t('Role'), t('Status'), t('Since'), '']}
        load={part => platformAdmin.getWorkspaceMembers({ id: workspace.id, ...part })}
      >
        {member => (
          <MemberRow key={member.id} workspaceId={workspace.id} member={member} explain={() => setExplained(member)} />
        )}
      </SearchableTable>
      {explained && (
        <MemberAccessExplanation workspace={workspace} member={explained} onClose={() => setExplained(undefined)} />
      )}
    </>
  )
}

interface MemberRowProps {
  workspaceId: string
  member: Member
  explain: () => void
}

function MemberRow({ workspaceId, member, explain }: MemberRowProps) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const role = useOperatorRole()
  const remote = useRemoteSupportRequest()
  const { email, user, status, roleName, createdAt } = member
  const isAccountClosed = !!user && user.status !== 'ACTIVE'
  return (
    <TableRow>
      <TableCell>
        <PersonName name={user?.name} email={email} />
      </TableCell>
      <TableCell>{localizedRoleName(roleName, language) || t('No role')}</TableCell>
      <TableCell>
        <StatusBadge status={isAccountClosed ? user.status : status} />
      </TableCell>
      <TableCell>{formatDate(createdAt)}</TableCell>
      <TableCell>
        {user && (
          <span className="flex flex-wrap gap-xs">
            {mayOperate(role, 'explainAccess') && (
              <Button variant="ghost" size="sm" onClick={explain}>
                {t('Explain access')}
              </Button>
            )}
            {hasHelpDesk && mayOperate(role, 'support') && (
              <Button variant="ghost" size="sm" asChild>
                <Link
                  to={createPageUrl('PlatformAdmin', {
                    management: 'support',
                    customerWorkspace: workspaceId,
                    requester: user.id,
                  })}
                >
                  {t('Support tickets')}
                </Link>
              </Button>
            )}
            {!isAccountClosed && status === 'active' && mayOperate(role, 'support') && (
              <Button
                variant="ghost"
                size="sm"
                busy={remote.busy}
                onClick={() => void remote.request({ email, name: user.name, operatedWorkspace: workspaceId })}
              >
                {remote.label}
              </Button>
            )}
            {user.canChange && <AccountActions account={{ ...user, email }} />}
          </span>
        )}
      </TableCell>
    </TableRow>
  )
}
