import { useState } from 'react'
import { useText } from '#client/automations/trial/copy.ts'
import { RealTrial, type RealTrialProps } from '#client/automations/trial/RealTrial.tsx'
import { useRecords } from '#client/core/data/useRecords.ts'
import { CommandGroup, CommandItem } from '#client/ui/command/Command.tsx'
import { FoundSelect } from '#client/ui/command/FoundSelect.tsx'
import { useFinding } from '#client/ui/command/useFinding.ts'
import type { RecordOf } from '#common/core/records.ts'
import { CRM_RECORD_KINDS } from '#common/crm/records/records.ts'

/** Tries a rule on what happens in the CRM with a lead, deal, ticket or quotation that there is. */
export function RecordTrial({ rule, ...shown }: Pick<RealTrialProps, 'rule' | 'names' | 'isReady' | 'isOpen'>) {
  const t = useText()
  const [record, setRecord] = useState<RecordOf<'CrmRecord'>>()
  const { text, isOpen, close, select } = useFinding()
  const { eventType, filtersJson } = rule.trigger_json
  const kind = CRM_RECORD_KINDS.find(
    each => each === filtersJson.recordKind || eventType.startsWith(`crm.${each.toLowerCase()}.`),
  )
  const query = { kind, archived_at: null }
  const found = useRecords('CrmRecord', isOpen ? { query, text, sort: '-updated_date', limit: 20 } : null)
  return (
    <RealTrial
      rule={rule}
      {...shown}
      title={t('Try it with one of your records')}
      sample={
        record && {
          sample_context: {
            record_id: record.id,
            record_kind: record.kind,
            record_status: record.status,
            customer_id: record.customer_id,
            stage_id: record.stage_id,
            queue_id: record.queue_id,
            title: record.title,
          },
        }
      }
    >
      <FoundSelect
        {...select}
        from={found}
        label={t('Record')}
        chosen={record?.title}
        placeholder={t('Choose a record')}
        words={{ search: t('Search records'), none: t('No matching records.') }}
      >
        <CommandGroup>
          {found.records.map(each => (
            <CommandItem
              key={each.id}
              value={each.id}
              onSelect={() => {
                close()
                setRecord(each)
              }}
            >
              <bdi className="truncate">{each.title}</bdi>
            </CommandItem>
          ))}
        </CommandGroup>
      </FoundSelect>
    </RealTrial>
  )
}
