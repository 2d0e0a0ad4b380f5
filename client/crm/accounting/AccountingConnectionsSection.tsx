import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/crm/accounting/copy.ts'
import {
  openConnection,
  openConnectionAccess,
  openConnectionLifecycle,
  openOdoo,
} from '#client/crm/accounting/shared/openAccounting.ts'
import { useAccountingWords } from '#client/crm/accounting/useAccountingWords.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useCrmPeople } from '#client/crm/records/shared/useCrmPeople.ts'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { foldLetters } from '#common/core/words.ts'

/** Of so many nobody needs to search. */
const FEW = 5

/** The accounting systems of the workspace, for whoever looks after them and for all who read them. */
export function AccountingConnectionsSection({ onChoose }: { onChoose: (id: string) => void }) {
  const t = useText()
  const mayManage = !!useCrmGate().access?.capabilities.configure
  const [typed, setTyped] = useState('')
  const text = foldLetters(useSettled(typed.trim(), 150))
  const { records, isLoading, error, reload } = useRecords('CrmAccountingConnection', { sort: 'name' })
  const shown = records.filter(({ name }) => foldLetters(name).includes(text))
  return (
    <div className="grid gap-lg">
      <div className="flex flex-wrap items-center gap-sm">
        <h2 className="me-auto type-h3">{t('Accounting connections')}</h2>
        {mayManage && (
          <>
            <Button variant="outline" onClick={() => openOdoo({})}>
              {t('Connect Odoo invoicing')}
            </Button>
            <Button variant="secondary" onClick={() => openConnection({})}>
              <RiridaPlus size={16} aria-hidden />
              {t('New accounting connection')}
            </Button>
          </>
        )}
      </div>
      {records.length > FEW && (
        <div className="w-[260px] max-md:w-full">
          <RiridaSearchInput
            aria-label={t('Find accounting connection')}
            placeholder={t('Find accounting connection')}
            maxLength={120}
            value={typed}
            onChange={event => setTyped(event.target.value)}
          />
        </div>
      )}
      {!shown.length &&
        (isLoading || error ? (
          <UnreadRecords error={error} reload={reload} />
        ) : (
          <AppEmptyState
            title={t('No accessible accounting connections match.')}
            description={
              mayManage &&
              !records.length &&
              t('Connect the accounting of a company: by files, directly from its program, or with Odoo.')
            }
          />
        ))}
      <ul className="grid gap-xl">
        {shown.map(connection => (
          <ConnectionCard key={connection.id} {...{ connection, mayManage, onChoose }} />
        ))}
      </ul>
    </div>
  )
}

interface ConnectionCardProps {
  connection: RecordOf<'CrmAccountingConnection'>
  mayManage: boolean
  onChoose: (id: string) => void
}

function ConnectionCard({ connection, mayManage, onChoose }: ConnectionCardProps) {
  const t = useText()
  const { modes } = useAccountingWords()
  const { teams } = useCrmPeople()
  const { id, name, mode, providerInstance, legalEntityNamespace, disconnected, access } = connection
  const isShut = connection.last_error === 'REFUSED'
  const readers = access.flatMap(({ team_id }) => teams.find(team => team.id === team_id)?.name ?? [])
  return (
    <li aria-label={name} className="grid gap-sm">
      <div>
        <h3 className="font-medium">
          <bdi>{name}</bdi>
        </h3>
        <p className="text-muted">{modes[mode]}</p>
        <p className="text-muted">
          <bdi>{providerInstance}</bdi> · <bdi>{legalEntityNamespace}</bdi>
        </p>
        <p>
          {disconnected
            ? t('Deactivated; authorized history remains readable')
            : t('Available for reviewed observations')}
        </p>
        {isShut && <p className="text-danger">{t('Odoo does not let us in any more. Enter the credentials again.')}</p>}
        {readers.length > 0 && <p className="text-muted">{joinFacts([t('Teams'), readers.join(', ')], ': ')}</p>}
      </div>
      <div className="flex flex-wrap gap-sm">
        <Button size="sm" variant="outline" onClick={() => onChoose(id)}>
          {t('View original references')}
        </Button>
        {mayManage && (
          <>
            {mode === 'ODOO18' && (
              <Button size="sm" variant={isShut ? 'secondary' : 'outline'} onClick={() => openOdoo({ connection })}>
                {t('Verify provider credentials')}
              </Button>
            )}
            <Button size="sm" variant="outline" onClick={() => openConnectionAccess({ connection })}>
              {t('Manage financial access')}
            </Button>
            <Button size="sm" variant="ghost" onClick={() => openConnection({ connection })}>
              {t('Edit connection name')}
            </Button>
            <Button size="sm" variant="ghost" onClick={() => openConnectionLifecycle({ connection })}>
              {t('Review mode or deactivation')}
            </Button>
          </>
        )}
      </div>
    </li>
  )
}
