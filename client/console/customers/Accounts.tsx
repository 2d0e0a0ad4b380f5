import { AccountActions } from '#client/console/customers/AccountActions.tsx'
import { useText } from '#client/console/customers/copy.ts'
import { PersonName } from '#client/console/customers/PersonName.tsx'
import { StatusBadge } from '#client/console/customers/StatusBadge.tsx'
import { platformAdmin } from '#client/console/data.ts'
import { SearchableTable, type TableTools } from '#client/console/shared/SearchableTable.tsx'
import { useAgeLabel } from '#client/core/text/useAgeLabel.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { TableCell, TableRow } from '#client/ui/table/Table.tsx'

/** Everybody who has an account, in whichever workspace they are. */
export function Accounts(tools: TableTools) {
  const t = useText()
  const { formatDate } = useDates()
  const ageLabel = useAgeLabel()
  return (
    <SearchableTable
      {...tools}
      searchLabel={t('Search accounts')}
      emptyText={t('Nobody has an account yet')}
      columns={[t('Person'), t('Status'), t('Since'), t('Last active'), '']}
      load={platformAdmin.getUsers}
    >
      {account => (
        <TableRow key={account.id}>
          <TableCell>
            <PersonName {...account} />
          </TableCell>
          <TableCell>
            <StatusBadge status={account.status} />
          </TableCell>
          <TableCell>{formatDate(account.createdAt)}</TableCell>
          <TableCell>{ageLabel(account.lastActiveAt)}</TableCell>
          <TableCell>{account.canChange && <AccountActions account={account} />}</TableCell>
        </TableRow>
      )}
    </SearchableTable>
  )
}
