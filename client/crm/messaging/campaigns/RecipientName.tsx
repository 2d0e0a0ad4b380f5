import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { sectionOfCustomer } from '#common/crm/customers/records.ts'
import type { CampaignRecipient } from '#common/crm/messaging/campaigns/recipients.ts'

/** Leads to the customer, where contacts and consent are put right. */
export const RecipientName = ({
  row: { canonicalCustomerId: customer, customerKind, customerName },
}: {
  row: CampaignRecipient
}) => (
  <Link to={createPageUrl('CRM', { section: sectionOfCustomer(customerKind), customer })}>
    <bdi>{customerName}</bdi>
  </Link>
)
