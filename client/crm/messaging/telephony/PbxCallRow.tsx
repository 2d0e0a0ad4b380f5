import { Link } from 'react-router'
import { useRecord } from '#client/core/data/useRecord.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/crm/messaging/telephony/copy.ts'
import { useCallWords } from '#client/crm/messaging/telephony/useCallWords.ts'
import { useCustomerName } from '#client/crm/records/shared/customerNames.ts'
import { RiridaPhone } from '#client/ui/icons/RiridaPhone.ts'
import { Avatar } from '#client/ui/kit/Avatar.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** A call in the list: who it was, as far as somebody has said that, and what it was about. */
export function PbxCallRow({ call, isOpen }: { call: RecordOf<'PbxCall'>; isOpen: boolean }) {
  const t = useText()
  const { callerOf, stateOf, lengthOf, timeIn } = useCallWords()
  const { known: record } = useRecord('CrmRecord', call.record_id)
  const name = useCustomerName(record?.customer_id ?? '')
  return (
    <Link
      className="crm-talk-row"
      aria-current={isOpen || undefined}
      to={createPageUrl('CRM', { section: 'telephony', call: call.id })}
    >
      {name ? (
        <Face name={name} size={22} />
      ) : (
        <Avatar size={22}>
          <RiridaPhone size={12} aria-hidden />
        </Avatar>
      )}
      <b>{name ? <bdi>{name}</bdi> : <bdi dir="ltr">{callerOf(call)}</bdi>}</b>
      <time dateTime={call.started_at}>{timeIn(call.started_at)}</time>
      <span>{record ? <bdi>{record.title}</bdi> : t('Without a case')}</span>
      <small>{lengthOf(call) ?? stateOf(call)}</small>
    </Link>
  )
}
