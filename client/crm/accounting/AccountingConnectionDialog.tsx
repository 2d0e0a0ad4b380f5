import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/accounting/copy.ts'
import { createConnection, saveConnection } from '#client/crm/accounting/data.ts'
import { useAccountingWords } from '#client/crm/accounting/useAccountingWords.ts'
import { useCrmPeople } from '#client/crm/records/shared/useCrmPeople.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { AccountingMode } from '#common/crm/accounting/records.ts'

interface AccountingConnectionDialogProps {
  connection?: RecordOf<'CrmAccountingConnection'>
  onClose: () => void
}

const NO_TEAM = 'none'
/** Odoo has a dialog of its own, which asks for what opens it. */
const offered: AccountingMode[] = ['REFERENCE_IMPORT', 'AUTHENTICATED_BRIDGE']

/** Connects an accounting system, or gives a connection another name. */
export default function AccountingConnectionDialog({ connection, onClose }: AccountingConnectionDialogProps) {
  const t = useText()
  const { modes } = useAccountingWords()
  const { teams } = useCrmPeople()
  const [fields, setFields] = useState({
    name: connection?.name ?? '',
    mode: offered[0]!,
    providerInstance: '',
    legalEntityNamespace: '',
    teamId: NO_TEAM,
  })
  const replace = (change: Partial<typeof fields>) => setFields({ ...fields, ...change })
  const { name, mode, providerInstance, legalEntityNamespace, teamId } = fields
  const request = useRequest('ACCOUNTING')
  const save = () =>
    connection
      ? request.send(saveConnection, { connection_id: connection.id, revision: connection.record_revision, name }, name)
      : request.send(createConnection, { ...fields, teamId: teamId === NO_TEAM ? null : teamId }, name)
  return (
    <FormDialog
      title={connection ? t('Edit accounting connection') : t('New accounting connection')}
      description={t('Connect one original system and legal namespace. This creates no invoice, payment or customer.')}
      saveLabel={t('Save')}
      canSave={!!name.trim() && (!!connection || (!!providerInstance.trim() && !!legalEntityNamespace.trim()))}
      request={request}
      save={save}
      onClose={onClose}
    >
      <FormField label={t('Connection name')}>
        <Input dir="auto" maxLength={120} value={name} onChange={event => replace({ name: event.target.value })} />
      </FormField>
      {connection ? (
        <p className="text-muted">
          {modes[connection.mode]} · <bdi>{connection.providerInstance}</bdi> ·{' '}
          <bdi>{connection.legalEntityNamespace}</bdi>
        </p>
      ) : (
        <>
          <ChoiceField
            label={t('Connection mode')}
            value={mode}
            onChange={next => replace({ mode: next })}
            options={offered.map(each => [each, modes[each]] as const)}
          />
          <FormField
            label={t('Original accounting system or instance')}
            hint={t('What people call the program, such as “Books 2026”.')}
          >
            <Input
              dir="auto"
              maxLength={191}
              value={providerInstance}
              onChange={event => replace({ providerInstance: event.target.value })}
            />
          </FormField>
          <FormField
            label={t('Original legal entity namespace')}
            hint={t('The company whose books these are: some programs keep several.')}
          >
            <Input
              dir="auto"
              maxLength={191}
              value={legalEntityNamespace}
              onChange={event => replace({ legalEntityNamespace: event.target.value })}
            />
          </FormField>
          <ChoiceField
            label={t('Assigned team')}
            hint={t('This team sees all that comes from there. You can add others later.')}
            value={teamId}
            onChange={next => replace({ teamId: next })}
            options={[[NO_TEAM, t('No assigned team')], ...teams.map(({ id, name }) => [id, name] as const)]}
          />
        </>
      )}
    </FormDialog>
  )
}
