import { Fragment } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { FeatureActivities } from '#client/crm/records/shared/ActivityView.ts'
import { useCustomerName } from '#client/crm/records/shared/customerNames.ts'
import { useRecordWords } from '#client/crm/records/shared/useRecordWords.ts'
import { RiridaArchive } from '#client/ui/icons/RiridaArchive.ts'
import { RiridaArrowRight } from '#client/ui/icons/RiridaArrowRight.ts'
import { RiridaGitMerge } from '#client/ui/icons/RiridaGitMerge.ts'
import { RiridaPeople } from '#client/ui/icons/RiridaPeople.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import type { IdentityEvent } from '#common/crm/customers/records.ts'
import { relationshipRoleLabels } from '#common/crm/customers/relationships.ts'
import type { CrmActivityEvent } from '#common/crm/records/timeline.ts'

function Evidence({
  event: { name, evidence },
}: {
  event: CrmActivityEvent<'CUSTOMER_COMBINED' | 'CUSTOMER_SEPARATED'>
}) {
  return (
    <>
      <bdi className="font-medium">{name}</bdi>
      <p dir="auto" className="whitespace-pre-line">
        {evidence}
      </p>
    </>
  )
}

const eventNames = {
  OWNERSHIP_CHANGED: ['Identity ownership transferred', 'به همکار دیگری واگذار شد', 'Müşteri devredildi'],
  ARCHIVE: ['Archived', 'بایگانی شد', 'Arşivlendi'],
  CONTACT_RETIRE: ['Contact method retired', 'شماره یا ایمیل کنار گذاشته شد', 'İletişim bilgisi kaldırıldı'],
  RESTORE: ['Restored', 'بازگردانی شد', 'Geri yüklendi'],
} as const satisfies Record<IdentityEvent, unknown>

function Reason({ event: { evidence, owners = [] } }: { event: CrmActivityEvent<'IDENTITY_EVENT'> }) {
  const { person } = useRecordWords()
  return (
    <>
      {owners.length > 0 && (
        <span className="crm-values">
          {owners.map((email, at) => (
            <Fragment key={email}>
              {at > 0 && <RiridaArrowRight aria-hidden size={12} className="rtl:-scale-x-100" />}
              <bdi>{person(email).name}</bdi>
            </Fragment>
          ))}
        </span>
      )}
      <p dir="auto" className="whitespace-pre-line">
        {evidence}
      </p>
    </>
  )
}

function Relationship({ event }: { event: CrmActivityEvent<'RELATIONSHIP_ADDED' | 'RELATIONSHIP_REMOVED'> }) {
  const { language } = useLanguage()
  const [from, to] = [useCustomerName(event.from_id), useCustomerName(event.to_id)]
  return (
    <span>
      <bdi>{from}</bdi> · {pickLanguageText(language, ...relationshipRoleLabels[event.role])} · <bdi>{to}</bdi>
    </span>
  )
}

export default {
  follows: ['CrmIdentityOperation', 'CrmIdentityEvent', 'CrmRelationship'],
  views: {
    CUSTOMER_COMBINED: {
      nameOf: () => ['Customers combined', 'مشتریان یکی شدند', 'Müşteriler birleştirildi'],
      iconOf: () => RiridaGitMerge,
      Content: Evidence,
    },
    CUSTOMER_SEPARATED: {
      nameOf: () => ['Customers separated', 'مشتریان جدا شدند', 'Müşteriler ayrıldı'],
      iconOf: () => RiridaGitMerge,
      Content: Evidence,
    },
    IDENTITY_EVENT: {
      nameOf: ({ event }) => eventNames[event],
      iconOf: ({ event }) => (event === 'OWNERSHIP_CHANGED' ? RiridaPeople : RiridaArchive),
      Content: Reason,
    },
    RELATIONSHIP_ADDED: {
      nameOf: () => ['Relationship added', 'ارتباط افزوده شد', 'İlişki eklendi'],
      iconOf: () => RiridaPeople,
      Content: Relationship,
    },
    RELATIONSHIP_REMOVED: {
      nameOf: () => ['Relationship removed', 'ارتباط برداشته شد', 'İlişki kaldırıldı'],
      iconOf: () => RiridaPeople,
      Content: Relationship,
    },
  },
} satisfies FeatureActivities
