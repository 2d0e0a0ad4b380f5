import { useRecord } from '#client/core/data/useRecord.ts'
import { useText } from '#client/crm/messaging/telephony/copy.ts'
import { openPlaceCall } from '#client/crm/messaging/telephony/openPlaceCall.ts'
import { useCallingChoices } from '#client/crm/messaging/telephony/useCallingChoices.ts'
import { useRecordLevel } from '#client/crm/records/shared/useRecordLevel.ts'
import { RiridaPhone } from '#client/ui/icons/RiridaPhone.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** Calls somebody back about a record, for those who can. */
export function CallBackButton({ record_id }: { record_id: string }) {
  const { record } = useRecord('CrmRecord', record_id)
  return record && <Offered record={record} />
}

function Offered({ record }: { record: RecordOf<'CrmRecord'> }) {
  const t = useText()
  const { canEdit } = useRecordLevel(record)
  const { answer } = useCallingChoices(canEdit ? record.id : undefined)
  if (!answer?.connections.length || !answer.phones.length) return null
  return (
    <Button variant="outline" onClick={() => openPlaceCall({ record_id: record.id })}>
      <RiridaPhone size={16} aria-hidden />
      {t('Call back')}
    </Button>
  )
}
