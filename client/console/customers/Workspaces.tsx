import { Link } from 'react-router'
import { useText } from '#client/console/customers/copy.ts'
import { StatusBadge } from '#client/console/customers/StatusBadge.tsx'
import { useWorkspaceStatus } from '#client/console/customers/useWorkspaceStatus.ts'
import { workspaceAddress } from '#client/console/customers/workspaceAddress.ts'
import { platformAdmin } from '#client/console/data.ts'
import { SearchableTable, type TableTools } from '#client/console/shared/SearchableTable.tsx'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { WorkspaceIdentity } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { TableCell, TableRow } from '#client/ui/table/Table.tsx'
import type { WorkspaceSummary } from '#common/console/functions.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

export function Workspaces(tools: TableTools) {
  const t = useText()
  return (
    <SearchableTable
      {...tools}
      searchLabel={t('Search workspaces')}
      emptyText={t('There is no workspace yet')}
      columns={[t('Workspace'), t('Owner'), t('Members'), t('Status'), '']}
      load={platformAdmin.getWorkspacePage}
    >
      {workspace => <WorkspaceRow key={workspace.id} workspace={workspace} />}
    </SearchableTable>
  )
}

function WorkspaceRow({ workspace }: { workspace: WorkspaceSummary }) {
  const t = useText()
  const { language } = useLanguage()
  const { canChange, isBusy, change } = useWorkspaceStatus(workspace)
  const isActive = workspace.status === 'active'
  return (
    <TableRow>
      <TableCell>
        <Link to={workspaceAddress(workspace.id)} className="block py-xs">
          <WorkspaceIdentity workspace={workspace} detail={<bdi dir="ltr">{workspace.id}</bdi>} />
        </Link>
      </TableCell>
      <TableCell>
        <bdi dir="ltr">{workspace.ownerEmail || t('Not available')}</bdi>
      </TableCell>
      <TableCell>{formatNumber(workspace.memberCount, language)}</TableCell>
      <TableCell>
        <StatusBadge status={workspace.status} />
      </TableCell>
      <TableCell>
        {canChange && (
          <Button variant="ghost" size="sm" busy={isBusy} onClick={() => void change()}>
            {isActive ? t('Suspend') : t('Reactivate')}
          </Button>
        )}
      </TableCell>
    </TableRow>
  )
}
