import { useEffect, useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { ContactList } from '#client/crm/customers/ContactList.tsx'
import { useText } from '#client/crm/customers/copy.ts'
import { CustomerActions } from '#client/crm/customers/CustomerActions.tsx'
import { CustomerRecords } from '#client/crm/customers/CustomerRecords.tsx'
import { IdentityGroupControls } from '#client/crm/customers/identity/IdentityGroupControls.tsx'
import { Relationships } from '#client/crm/customers/identity/Relationships.tsx'
import { SameContacts } from '#client/crm/customers/SameContacts.tsx'
import type { CustomerSection, CustomerSectionProps } from '#client/crm/customers/shared/CustomerSection.ts'
import { useProfiles } from '#client/crm/customers/shared/useProfiles.ts'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { CrmPaper, MissingPaper, WaitingPaper } from '#client/crm/records/shared/CrmPaper.tsx'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { canonicalIdOf, nameOfCustomer, sectionOfCustomer } from '#common/crm/customers/records.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'

/** Every Something.customer.ts, wherever it lies. */
const files = import.meta.glob<CustomerSection>('../../**/*.customer.ts', { import: 'default', eager: true })
const sections = Object.values(files)
  .toSorted((one, other) => one.order - other.order)
  .map(({ key, load }) => ({ key, Section: lazyPage<CustomerSectionProps>(load, key) }))

/** The page of a customer, by the id of any of their profiles. */
export default function CustomerPage({ id }: { id: string }) {
  const { record: asked, isLoading, error, reload } = useRecord('CrmCustomer', id)
  if (!asked)
    return isLoading ? <WaitingPaper /> : <MissingPaper kind="CrmCustomer" id={id} error={error} reload={reload} />
  return <WholeCustomer key={canonicalIdOf(asked)} asked={asked} />
}

/** A person or a company: how to reach them, and all that is open for them. */
function WholeCustomer({ asked }: { asked: RecordOf<'CrmCustomer'> }) {
  const t = useText()
  const { language } = useLanguage()
  const { section, open } = useCrmPage()
  const { user } = useAuth()
  const { isAdminLike } = useWorkspaceAccess()
  const { profiles, isLoading } = useProfiles(asked)
  // Each part begins with all of them: what lies with the others would come too late for one that has said it is empty.
  const [isWhole, setIsWhole] = useState(!isLoading)
  if (!isLoading && !isWhole) setIsWhole(true)
  const customer = profiles[0]!
  const { id } = customer
  // The phone book has them all; a link may name the wrong one of the others.
  const own = section === 'phonebook' ? section : sectionOfCustomer(customer.kind)
  useEffect(() => {
    if (own !== section || id !== asked.id) open({ section: own, customer: id }, { replace: true })
  }, [own, section, id, asked.id, open])

  const isEditor = ({ owner_email, erased_at }: RecordOf<'CrmCustomer'>) =>
    !erased_at && (isAdminLike || owner_email === user?.email)
  const mayEdit = isEditor(customer)
  const canEdit = mayEdit && !customer.archived_at
  return (
    <CrmPaper
      title={nameOfCustomer(customer, language)}
      eyebrow={pickLanguageText(language, ...titleOfCrmSection(own))}
      meta={customer.archived_at && <Badge variant="secondary">{t('Archived')}</Badge>}
      actions={
        customer.erased_at ? undefined : (
          <CustomerActions profiles={profiles} mayEdit={mayEdit} mayEditAll={profiles.every(isEditor)} />
        )
      }
      subject={{ customer_id: id }}
    >
      <ContactList profiles={profiles} canEdit={canEdit} />
      <CustomerRecords profiles={profiles} />
      <SameContacts profiles={profiles} canCombine={profiles.every(isEditor)} />
      {isWhole && (
        <>
          <Relationships customer={customer} profiles={profiles} canEdit={isEditor} />
          <IdentityGroupControls profiles={profiles} canEdit={isEditor} />
          {sections.map(({ key, Section }) => (
            <LateContent key={key} name={key} place={() => null}>
              <Section customer={customer} profiles={profiles} canEdit={canEdit} />
            </LateContent>
          ))}
        </>
      )}
    </CrmPaper>
  )
}
