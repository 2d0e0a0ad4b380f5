import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/foundation/offline/copy.ts'
import { prepareOfflinePack } from '#client/crm/foundation/offline/data.ts'
import { offlineCopy } from '#client/crm/foundation/offline/offlineCopy.ts'
import { useCustomerName } from '#client/crm/records/shared/customerNames.ts'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import { useGovernanceWrite } from '#client/ui/requests/useGovernanceWrite.ts'
import type { RecordOf } from '#common/core/records.ts'
import { MOST_OFFLINE_RECORDS } from '#common/crm/foundation/offline/offlinePack.ts'
import { recordKindLabel } from '#common/crm/records/recordLabels.ts'
import { CRM_RECORD_KINDS, type CrmRecordKind } from '#common/crm/records/records.ts'

const SHOWN = 10

export interface ChosenRecord {
  id: string
  title: string
}

interface OfflinePackPreparationProps {
  chosen: ChosenRecord[]
  onChoose: (chosen: ChosenRecord[]) => void
}

/** Asks which records somebody takes along. */
export function OfflinePackPreparation({ chosen, onChoose }: OfflinePackPreparationProps) {
  const t = useText()
  const { language } = useLanguage()
  const [kind, setKind] = useState<CrmRecordKind>('DEAL')
  const [text, setText] = useState('')
  const [isApproved, setIsApproved] = useState(false)
  const preparation = useGovernanceWrite('OFFLINE_PACK')
  const wanted = useSettled(text.trim())
  const { records, hasMore, isLoading, error, loadMore, reload } = useRecords('CrmRecord', {
    query: { kind, archived_at: null },
    text: wanted,
    sort: wanted ? 'title' : '-updated_date',
    limit: SHOWN,
    projection: 'row',
  })
  const isChosen = (id: string) => chosen.some(each => each.id === id)
  const drop = (id: string) => onChoose(chosen.filter(each => each.id !== id))
  const isFull = chosen.length >= MOST_OFFLINE_RECORDS

  function prepare() {
    const record_ids = chosen.map(({ id }) => id)
    const prepared = preparation.run(prepareOfflinePack, { record_ids, reviewed: true })
    void offlineCopy.receive(prepared.then(pack => pack?.id))
  }
  return (
    <form
      className="flex flex-col gap-md"
      onSubmit={event => {
        event.preventDefault()
        prepare()
      }}
    >
      <fieldset disabled={preparation.isLocked} className="flex min-w-0 flex-col gap-md">
        <div className="grid gap-lg md:grid-cols-2">
          <ChoiceField
            label={t('Record kind')}
            value={kind}
            onChange={setKind}
            options={CRM_RECORD_KINDS.map(each => [each, recordKindLabel(each, language)])}
          />
          <FormField label={t('Find record')}>
            <Input type="search" maxLength={120} value={text} onChange={({ target }) => setText(target.value)} />
          </FormField>
        </div>
        <ErrorNotice error={error} onRetry={reload} />
        <div className="flex flex-col" aria-busy={isLoading}>
          {records.map(record => (
            <OfferedRecord
              key={record.id}
              record={record}
              isChosen={isChosen(record.id)}
              disabled={isFull && !isChosen(record.id)}
              onChange={checked =>
                checked ? onChoose([...chosen, { id: record.id, title: record.title }]) : drop(record.id)
              }
            />
          ))}
          {!records.length && !isLoading && !error && <p className="text-muted">{t('No records found.')}</p>}
          {hasMore && (
            <Button type="button" variant="link" className="self-start" disabled={isLoading} onClick={loadMore}>
              {t('More')}
            </Button>
          )}
        </div>
        {chosen.length > 0 && (
          <div className="flex flex-wrap gap-sm">
            {chosen.map(({ id, title }) => (
              <Chip key={id} className="max-w-full" aria-label={t('Remove {0}', title)} onClick={() => drop(id)}>
                <bdi className="truncate">{title}</bdi>
                <RiridaClose />
              </Chip>
            ))}
          </div>
        )}
        {isFull && <p className="text-muted">{t('At most {0} records', MOST_OFFLINE_RECORDS)}</p>}
        <Checkbox checked={isApproved} onCheckedChange={setIsApproved}>
          {t('I approve an encrypted four-hour copy of the selected records.')}
        </Checkbox>
      </fieldset>
      <GovernanceStatus write={preparation} />
      <Button
        variant="secondary"
        className="self-start"
        busy={preparation.request.isSending}
        disabled={!isApproved || !chosen.length || !!preparation.request.open}
      >
        {t('Prepare offline pack')}
      </Button>
    </form>
  )
}

interface OfferedRecordProps {
  record: RecordOf<'CrmRecord'>
  isChosen: boolean
  disabled: boolean
  onChange: (isChosen: boolean) => void
}

/** Many have the same title: the customer tells them apart. */
function OfferedRecord({ record: { title, customer_id }, isChosen, disabled, onChange }: OfferedRecordProps) {
  const customer = useCustomerName(customer_id)
  return (
    <div className="flex min-h-touch items-center md:min-h-control-sm">
      <Checkbox checked={isChosen} disabled={disabled} onCheckedChange={onChange}>
        <bdi className="inline-block">{title}</bdi> <bdi className="inline-block text-muted">{customer}</bdi>
      </Checkbox>
    </div>
  )
}
