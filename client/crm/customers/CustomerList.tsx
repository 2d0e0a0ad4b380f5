import '#client/crm/customers/customers.css'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/customers/copy.ts'
import { CustomerRow } from '#client/crm/customers/CustomerRow.tsx'
import { openHandOn } from '#client/crm/customers/identity/openProfileDialogs.ts'
import { openCustomerEditor } from '#client/crm/customers/shared/openCustomerEditor.ts'
import { CrmExportDialog } from '#client/crm/exports/shared/CrmExportDialog.tsx'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useFieldAccess } from '#client/crm/foundation/shared/useClosedFields.ts'
import { ImportLink } from '#client/crm/imports/shared/ImportLink.tsx'
import { OwnFilters } from '#client/crm/properties/shared/OwnFilters.tsx'
import { useMarkWords } from '#client/crm/properties/shared/useMarkWords.ts'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { LongList } from '#client/ui/table/LongList.tsx'
import { RowTable } from '#client/ui/table/RowTable.tsx'
import { phoneCountryName, SMS_COUNTRIES } from '#common/account/phoneNumbers.ts'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import type { CrmCustomerKind } from '#common/crm/customers/records.ts'
import { type CustomerFilters, searchForCustomers } from '#common/crm/customers/searchForCustomers.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'

const kinds: Record<string, CrmCustomerKind | undefined> = { contacts: 'PERSON', companies: 'COMPANY' }
const EVERYWHERE = 'ALL'

const noFilters = { typed: '', isArchived: false, country: EVERYWHERE, marks: [] as string[] }
/** By what each list was narrowed, for whoever comes back from a customer. It is gone with the page. */
const left = new Map<string, typeof noFilters>()

const drawRow = (customer: RecordOf<'CrmCustomer'>) => <CustomerRow key={customer.id} customer={customer} />

/** All people, all companies, or both as a phone book. */
export default function CustomerList() {
  const t = useText()
  const { language } = useLanguage()
  const { section, open } = useCrmPage()
  const kind = kinds[section]
  const { accountId, workspace, isAdminLike } = useWorkspaceAccess()
  const [address, setAddress] = useSearchParams()
  /** Whose customers somebody has come to hand on. */
  const owner = address.get('owner') ?? undefined
  const { everybody } = useMemberDirectory()
  const place = `${accountId}:${workspace?.id}:${section}`
  const [filters, setFilters] = useState(() => left.get(place) ?? noFilters)
  const { typed, isArchived, marks } = filters
  const { isHidden } = useFieldAccess()
  const country = isHidden('contact_points') ? EVERYWHERE : filters.country
  const sayMark = useMarkWords('CUSTOMER')
  function change(patch: Partial<typeof noFilters>) {
    const next = { ...filters, ...patch }
    left.set(place, next)
    setFilters(next)
  }
  const text = useSettled(typed.trim(), 250) || undefined
  const chosen: CustomerFilters = {
    kind,
    isArchived,
    country: country === EVERYWHERE ? undefined : country,
    owner,
    marks,
    text,
  }
  const { records, isLoading, error, reload, hasMore, loadMore } = useRecords('CrmCustomer', {
    ...searchForCustomers(chosen),
    sort: 'name',
    limit: 50,
  })
  function showAll() {
    change(noFilters)
    showOfEverybody()
  }
  const showOfEverybody = () =>
    setAddress(
      now => {
        now.delete('owner')
        return now
      },
      { replace: true },
    )
  const nameOfOwner = owner && t('Owner: {0}', personName(findProfiles(everybody, [owner])[0]!))
  const title = pickLanguageText(language, ...titleOfCrmSection(section))
  const isNarrowed = !!owner || !!text || isArchived || country !== EVERYWHERE || marks.length > 0
  const scope = joinFacts([
    kind || isNarrowed ? title : t('All customers'),
    isArchived && t('Archived'),
    nameOfOwner,
    ...SMS_COUNTRIES.map(each => each.code === country && phoneCountryName(each, language)),
    ...marks.map(sayMark),
    text,
  ])
  const add = () => openCustomerEditor({ kind: kind ?? 'PERSON', onSaved: ({ id }) => open({ section, customer: id }) })
  const addLabel = kind === 'COMPANY' ? t('Add company') : t('Add contact')

  function nothing() {
    if (error) return <UnreadRecords error={error} reload={reload} />
    if (isLoading) return <WaitingRows className="h-row" />
    if (isNarrowed)
      return (
        <AppEmptyState
          title={t('Nobody fits these filters')}
          action={
            <Button variant="secondary" onClick={showAll}>
              {t('Clear filters')}
            </Button>
          }
        />
      )
    return (
      <AppEmptyState
        title={t('No customers yet')}
        description={t('Whoever uses the CRM here sees the customers that you add.')}
        action={
          <div className="flex flex-wrap justify-center gap-sm">
            <Button onClick={add}>{addLabel}</Button>
            <ImportLink isWhole />
          </div>
        }
      />
    )
  }
  return (
    <AppPage>
      <CrmPageHeader
        title={title}
        actions={
          <>
            <CrmExportDialog
              definition={{ source: 'CUSTOMERS', ...((kind || isNarrowed) && { customers: chosen }) }}
              filterSummary={[{ label: t('Scope'), value: scope }]}
            />
            <ImportLink />
            <Button onClick={add}>
              <RiridaPlus size={16} />
              {addLabel}
            </Button>
          </>
        }
      />
      <div className="customer-commands">
        <RiridaSearchInput
          aria-label={t('Search customers')}
          placeholder={t('Search customers')}
          value={typed}
          onChange={event => change({ typed: event.target.value })}
        />
        {!isHidden('contact_points') && (
          <Select value={country} onValueChange={country => change({ country })}>
            <SelectTrigger aria-label={t('Country')}>
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              <SelectItem value={EVERYWHERE}>{t('All countries')}</SelectItem>
              {SMS_COUNTRIES.map(each => (
                <SelectItem key={each.code} value={each.code}>
                  {phoneCountryName(each, language)}
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
        )}
        <Chip aria-pressed={isArchived} onClick={() => change({ isArchived: !isArchived })}>
          {t('Archived')}
        </Chip>
        {owner && (
          <Chip aria-pressed onClick={showOfEverybody}>
            {nameOfOwner}
          </Chip>
        )}
        {owner && isAdminLike && !isArchived && records.length > 0 && (
          <Button variant="outline" onClick={() => openHandOn({ customers: { ...chosen, owner }, scope })}>
            {t('Hand on')}
          </Button>
        )}
        <OwnFilters kind="CUSTOMER" marks={marks} onChange={next => change({ marks: next })} />
      </div>
      {records.length ? (
        <RowTable tracks="minmax(0, 3fr) minmax(0, 2fr) minmax(0, 2.4fr) 48px">
          <LongList as="ul" rows={records} rowHeight="var(--table-row-h)" onNearEnd={hasMore ? loadMore : undefined}>
            {drawRow}
          </LongList>
        </RowTable>
      ) : (
        nothing()
      )}
    </AppPage>
  )
}
