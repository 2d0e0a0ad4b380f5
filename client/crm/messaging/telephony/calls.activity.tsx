import { useCallWords } from '#client/crm/messaging/telephony/useCallWords.ts'
import type { FeatureActivities } from '#client/crm/records/shared/ActivityView.ts'
import { RiridaPhone } from '#client/ui/icons/RiridaPhone.ts'
import { RiridaPhoneCall } from '#client/ui/icons/RiridaPhoneCall.ts'
import { RiridaPhoneMissed } from '#client/ui/icons/RiridaPhoneMissed.ts'
import type { CrmActivityEvent } from '#common/crm/records/timeline.ts'

type Called = CrmActivityEvent<'CUSTOMER_CALLED' | 'CUSTOMER_WAS_CALLED'>

function Words({ event }: { event: Called }) {
  const { lengthOf } = useCallWords()
  return (
    <>
      {lengthOf(event)}
      {'wrapup' in event && event.wrapup && (
        <span dir="auto" className="block whitespace-pre-wrap">
          {event.wrapup}
        </span>
      )}
    </>
  )
}

export default {
  follows: ['PbxCall', 'OutboundCallRun'],
  views: {
    CUSTOMER_CALLED: {
      nameOf: ({ answered_at }) =>
        answered_at
          ? ['Call with the customer', 'تماس با مشتری', 'Müşteriyle görüşme']
          : ['Missed call', 'تماس بی‌پاسخ', 'Cevapsız arama'],
      iconOf: ({ answered_at }) => (answered_at ? RiridaPhone : RiridaPhoneMissed),
      Content: Words,
    },
    CUSTOMER_WAS_CALLED: {
      nameOf: ({ answered_at }) =>
        answered_at
          ? ['Called the customer', 'با مشتری تماس گرفت', 'Müşteriyi aradı']
          : ['Customer not reached', 'مشتری در دسترس نبود', 'Müşteriye ulaşılamadı'],
      iconOf: () => RiridaPhoneCall,
      Content: Words,
    },
  },
} satisfies FeatureActivities
