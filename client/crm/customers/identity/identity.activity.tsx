import type { FeatureActivities } from '#client/crm/records/shared/ActivityView.ts'
import { RiridaGitMerge } from '#client/ui/icons/RiridaGitMerge.ts'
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

export default {
  follows: ['CrmIdentityOperation'],
  views: {
    CUSTOMER_COMBINED: {
      nameOf: () => ['Customers combined', 'مشتریان ترکیب شدند', 'Müşteriler birleştirildi'],
      iconOf: () => RiridaGitMerge,
      Content: Evidence,
    },
    CUSTOMER_SEPARATED: {
      nameOf: () => ['Customers separated', 'مشتریان تفکیک شدند', 'Müşteriler ayrıldı'],
      iconOf: () => RiridaGitMerge,
      Content: Evidence,
    },
  },
} satisfies FeatureActivities
