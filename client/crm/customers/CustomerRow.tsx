/*
 * Draws one customer as a list item in one of two layouts: on a phone a card with a single way to
 * reach them, elsewhere a row with cells for phone, email and owner. Both share the same icon and
 * linked name, which are built before the layout is chosen. The link keeps the section of the
 * current CRM page and adds the customer's id.
 */
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { ContactLink } from '#client/crm/customers/ContactLink.tsx'
import { useText } from '#client/crm/customers/copy.ts'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { RiridaBriefcase } from '#client/ui/icons/RiridaBriefcase.ts'
import { RiridaUser } from '#client/ui/icons/RiridaUser.ts'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import type { RecordOf } from '#common/core/records.ts'

/** A customer in a list, with the first ways to reach them. */
export function CustomerRow({ customer }: { customer: RecordOf<'CrmCustomer'> }) {
  const t = useText()
  const { section } = useCrmPage()
  const isPhone = usePhoneLayout()
  const personOf = usePersonOf()
  const { id, kind, name, contact_points = [], owner_email } = customer
  // The first entry of a kind wins, in stored order: of two PHONE entries only the earlier is
  // shown.
  const phone = contact_points.find(each => each.kind === 'PHONE')
  const email = contact_points.find(each => each.kind === 'EMAIL')
  // Whatever is not 'COMPANY' gets the person icon.
  const Icon = kind === 'COMPANY' ? RiridaBriefcase : RiridaUser
  const head = (
    <>
      <span className="row-table-ring">
        <Icon size={16} />
      </span>
      <Link to={createPageUrl('CRM', { section, customer: id })} dir="auto" className="row-table-title">
        {name}
      </Link>
    </>
  )
  // The hooks stand above this early return because React needs them in the same order on each
  // render, also when the layout changes. A phone number is preferred and an email address is the
  // fallback; with neither, the line stays empty.
  if (isPhone)
    return (
      <li className="row-table-row row-card">
        {head}
        <div className="customer-card-line">{(phone ?? email) && <ContactLink contact={(phone ?? email)!} />}</div>
      </li>
    )
  // The cells are rendered even without a value, so a customer without a phone still has the same
  // number of columns.
  return (
    <li className="row-table-row">
      <div className="row-table-name">{head}</div>
      <span>
        <span className="sr-only">{t('Phone')}: </span>
        {phone && <ContactLink contact={phone} />}
      </span>
      <span>
        <span className="sr-only">{t('Email')}: </span>
        {email && <ContactLink contact={email} />}
      </span>
      <span>
        <span className="sr-only">{t('Owner')}: </span>
        {owner_email && (
          <>
            <PersonAvatar profile={personOf(owner_email)} size={22} />
            <span className="sr-only">{personOf(owner_email).name}</span>
          </>
        )}
      </span>
    </li>
  )
}
