import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/accounting/copy.ts'
import { saveAccess } from '#client/crm/accounting/data.ts'
import { useAccountingWords } from '#client/crm/accounting/useAccountingWords.ts'
import { useCrmPeople } from '#client/crm/records/shared/useCrmPeople.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { FinancialAccessGrant } from '#common/crm/accounting/records.ts'

interface ConnectionAccessDialogProps {
  connection: RecordOf<'CrmAccountingConnection'>
  onClose: () => void
}

const shown: FinancialAccessGrant[] = ['READ', 'ASSOCIATE', 'INGEST', 'INVOICE_CREATE']

/** What each team may do with a connection. */
export default function ConnectionAccessDialog({ connection, onClose }: ConnectionAccessDialogProps) {
  const t = useText()
  const { grants: names } = useAccountingWords()
  const { teams } = useCrmPeople()
  const { id: connection_id, record_revision: revision, name } = connection
  const [access, setAccess] = useState(connection.access)
  const request = useRequest('ACCOUNTING')
  const grantsOf = (team_id: string) => access.find(each => each.team_id === team_id)?.grants ?? []
  function toggle(team_id: string, grant: FinancialAccessGrant, isOn: boolean) {
    const others = grantsOf(team_id).filter(each => each !== grant)
    // Whoever does anything with it reads it, and whoever does not read it does nothing.
    const grants = isOn
      ? [...new Set<FinancialAccessGrant>(['READ', ...others, grant])]
      : grant === 'READ'
        ? []
        : others
    setAccess([...access.filter(each => each.team_id !== team_id), ...(grants.length ? [{ team_id, grants }] : [])])
  }
  return (
    <FormDialog
      title={t('Manage financial access')}
      description={t('Whoever configures the CRM may do all of this with “{0}”. Teams may do what you tick.', name)}
      saveLabel={t('Save access')}
      className="md:w-[600px]"
      request={request}
      save={() => request.send(saveAccess, { connection_id, revision, access }, name)}
      onClose={onClose}
    >
      {!teams.length && <Notice>{t('There are no teams yet. Make one under “Teams” first.')}</Notice>}
      {teams.map(team => (
        <fieldset key={team.id} className="grid gap-xs">
          <legend className="font-medium">
            <bdi>{team.name}</bdi>
          </legend>
          {shown.map(grant => (
            <Checkbox
              key={grant}
              checked={grantsOf(team.id).includes(grant)}
              onCheckedChange={isOn => toggle(team.id, grant, isOn)}
            >
              {names[grant]}
            </Checkbox>
          ))}
        </fieldset>
      ))}
    </FormDialog>
  )
}
