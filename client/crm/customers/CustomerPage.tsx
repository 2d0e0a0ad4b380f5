import { useEffect } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { ContactList } from '#client/crm/customers/ContactList.tsx'
import { useText } from '#client/crm/customers/copy.ts'
import { CustomerActions } from '#client/crm/customers/CustomerActions.tsx'
import { CustomerRecords } from '#client/crm/customers/CustomerRecords.tsx'
import { SameContacts } from '#client/crm/customers/SameContacts.tsx'
import type { CustomerSection, CustomerSectionProps } from '#client/crm/customers/shared/CustomerSection.ts'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { CrmPaper, MissingPaper, WaitingPaper } from '#client/crm/records/shared/CrmPaper.tsx'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { sectionOfCustomer } from '#common/crm/customers/records.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'

/** Every Something.customer.ts, wherever it lies. */
const files = import.meta.glob<CustomerSection>('../../**/*.customer.ts', { import: 'default', eager: true })
const sections = Object.values(files)
  .toSorted((one, other) => one.order - other.order)
  .map(({ key, load }) => ({ key, Section: lazyPage<CustomerSectionProps>(load, key) }))

/** A person or a company: how to reach them, and all that is open for them. */
export default function CustomerPage({ id }: { id: string }) {
  const t = useText()
  const { language } = useLanguage()
  const { record: customer, isLoading, error, reload } = useRecord('CrmCustomer', id)
  const { section, open } = useCrmPage()
  const { user } = useAuth()
  const { isAdminLike } = useWorkspaceAccess()
  // The phone book has them all; a link may name the wrong one of the others.
  const own = customer && section !== 'phonebook' ? sectionOfCustomer(customer.kind) : section
  useEffect(() => {
    if (own !== section) open({ section: own, customer: id }, { replace: true })
  }, [own, section, id, open])

  if (!customer) return isLoading ? <WaitingPaper /> : <MissingPaper error={error} reload={reload} />
  const mayEdit = isAdminLike || customer.owner_email === user?.email
  const canEdit = mayEdit && !customer.archived_at
  return (
    <CrmPaper
      title={customer.name}
      eyebrow={pickLanguageText(language, ...titleOfCrmSection(own))}
      meta={customer.archived_at && <Badge variant="secondary">{t('Archived')}</Badge>}
      actions={<CustomerActions customer={customer} mayEdit={mayEdit} />}
      subject={{ customer_id: id }}
    >
      <ContactList customer={customer} canEdit={canEdit} />
      <CustomerRecords customerId={id} />
      <SameContacts customer={customer} />
      {sections.map(({ key, Section }) => (
        <LateContent key={key} name={key} place={() => null}>
          <Section customer={customer} canEdit={canEdit} />
        </LateContent>
      ))}
    </CrmPaper>
  )
}
