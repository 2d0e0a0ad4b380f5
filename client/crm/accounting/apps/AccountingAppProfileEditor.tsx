/*
 * Edits the profile that says which accounting program stands behind a connection and how to read
 * its currencies and invoice states. The fields start from the saved profile or from defaults and
 * live in local state as text, so half-typed ids can stay in the form. The transport decides what
 * a valid id is and whether a read contract is needed. Saving converts the ids to the form that
 * the transport takes, and is possible only once all is filled in and somebody has confirmed it.
 */
import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/accounting/apps/copy.ts'
import { saveAccountingApp } from '#client/crm/accounting/apps/data.ts'
import { MappingList } from '#client/crm/accounting/apps/MappingList.tsx'
import { useAccountingWords } from '#client/crm/accounting/useAccountingWords.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { RecordOf } from '#common/core/records.ts'
import {
  ACCOUNTING_APP_IDS,
  ACCOUNTING_APP_TRANSPORTS,
  ACCOUNTING_APP_VENDORS,
  type AccountingAppTransport,
  type AccountingAppVendor,
  DEFAULT_READ_CONTRACT,
  type ReadContract,
} from '#common/crm/accounting/apps/records.ts'
import { INVOICE_STATES, type InvoiceState } from '#common/crm/accounting/records.ts'

interface AccountingAppProfileEditorProps {
  connection: RecordOf<'CrmAccountingConnection'>
  /**
   * Missing when the connection has no profile yet. The form then starts from defaults and sends
   * no revision.
   */
  profile?: RecordOf<'CrmAccountingApp'>
  onClose: () => void
}

/**
 * A row of the form. The id is what the accounting program calls the currency, kept as text while
 * it is typed. The unit may differ from the currency: a newly added row starts with IRR counted in
 * TOMAN.
 */
interface Currency {
  id: string
  currency: string
  amountUnit: string
}
/**
 * Maps a state of the accounting program, again with its id as text, to one of our invoice states.
 */
interface State {
  id: string
  status: InvoiceState
}

/**
 * Undefined means that the text can't be used, which is not the same as the null that stands for
 * no contract at all. Only the list of operations is checked here. The text “null” is valid JSON,
 * but reading operations from it throws, so it ends up as undefined as well.
 */
function readContractOf(text: string): ReadContract | undefined {
  try {
    const read = JSON.parse(text) as ReadContract
    return Array.isArray(read.operations) ? read : undefined
  } catch {
    return undefined
  }
}

/** Which accounting program it is, and what its currencies and states mean. */
export default function AccountingAppProfileEditor(props: AccountingAppProfileEditorProps) {
  const { connection, profile, onClose } = props
  const t = useText()
  const { states: stateNames } = useAccountingWords()
  // The profile only gives the first values. If it changes while the dialog is open, the fields
  // keep what they have.
  const [vendor, setVendor] = useState<AccountingAppVendor>(profile?.vendor ?? 'SEPIDAR')
  const [transport, setTransport] = useState<AccountingAppTransport>(profile?.transport ?? 'SEPIDAR_V112')
  const [productVersion, setVersion] = useState(profile?.productVersion ?? '')
  // Renames providerCurrencyId to id and makes it text, so a saved 1 becomes “1” in the input.
  // Saving does the reverse.
  const [currencies, setCurrencies] = useState<Currency[]>(
    profile?.currencyMapping.map(({ providerCurrencyId, ...each }) => ({
      ...each,
      id: String(providerCurrencyId),
    })) ?? [{ id: '1', currency: 'IRR', amountUnit: 'IRR' }],
  )
  const [states, setStates] = useState<State[]>(
    profile?.stateMapping.map(({ providerState, status }) => ({ id: String(providerState), status })) ?? [
      { id: '1', status: 'POSTED' },
    ],
  )
  // Kept as text, because a contract that is being typed is often not valid JSON. A profile saved
  // without a contract gets the default one, so there is something to start from if the transport
  // is changed.
  const [contract, setContract] = useState(() =>
    JSON.stringify(profile?.readContract ?? DEFAULT_READ_CONTRACT, undefined, 2),
  )
  // The transport decides this, not the vendor, as the two can be chosen apart.
  const isSepidar = transport === 'SEPIDAR_V112'
  // Three outcomes: null when no contract is needed, a contract that can be read, or undefined,
  // which shows the error at the field and blocks saving.
  const readContract = isSepidar ? null : readContractOf(contract)
  // Takes every value that can be edited in the form, so that the confirmation belongs to these
  // very values. A new field has to be added here too.
  const [isReviewed, setIsReviewed] = useReview(vendor, transport, productVersion, currencies, states, contract)
  const request = useRequest('ACCOUNTING_APP_PROFILE', connection.id)
  // The Sepidar transport takes ids as numbers, so “007” is sent as 7. Any other keeps them as
  // text without the spaces around them, and “007” stays as it is.
  const foreign = (id: string) => (isSepidar ? Number(id) : id.trim())
  // One to nine digits always make an exact whole number. For other transports an id only has to
  // be more than spaces.
  const isFilled = [...currencies, ...states].every(({ id }) => (isSepidar ? /^\d{1,9}$/.test(id) : id.trim()))
  // The revision tells the server which state of the profile was edited. With the Sepidar
  // transport the contract goes out as null, even if its text was changed before.
  const save = () =>
    request.send(
      saveAccountingApp,
      {
        connection_id: connection.id,
        revision: profile?.record_revision,
        vendor,
        transport,
        productVersion,
        currencyMapping: currencies.map(({ id, ...each }) => ({ ...each, providerCurrencyId: foreign(id) })),
        stateMapping: states.map(({ id, status }) => ({ providerState: foreign(id), status })),
        readContract: readContract ?? null,
      },
      connection.name,
    )
  return (
    <FormDialog
      title={t('Accounting app behind “{0}”', connection.name)}
      saveLabel={t('Save')}
      canSave={isReviewed && isFilled && readContract !== undefined}
      className="rd-dialog--long md:w-[640px]"
      request={request}
      save={save}
      onClose={onClose}
    >
      <ChoiceField
        label={t('Accounting app')}
        value={vendor}
        onChange={next => {
          // A new vendor also sets the transport that usually goes with it: SEPIDAR gives
          // SEPIDAR_V112, any other MAPPED_JSON_READ. The transport can still be changed
          // afterwards, but choosing a vendor again overrides that. The text of the contract is
          // only hidden, not cleared, so it is there again after switching back.
          setVendor(next)
          setTransport(next === 'SEPIDAR' ? 'SEPIDAR_V112' : 'MAPPED_JSON_READ')
        }}
        options={ACCOUNTING_APP_IDS.map(id => [id, ACCOUNTING_APP_VENDORS[id] ?? t('Other accounting app')] as const)}
      />
      <FormField label={t('Product version')}>
        <Input dir="ltr" maxLength={100} value={productVersion} onChange={event => setVersion(event.target.value)} />
      </FormField>
      <ChoiceField
        label={t('How its invoices are read')}
        value={transport}
        onChange={setTransport}
        options={ACCOUNTING_APP_TRANSPORTS.map(
          each =>
            [each, each === 'SEPIDAR_V112' ? t('Sepidar API, version 112') : t('By a read contract in JSON')] as const,
        )}
      />
      <MappingList
        title={t('Currencies')}
        idLabel={t('ID there')}
        addLabel={t('Add currency')}
        rows={currencies}
        empty={{ id: '', currency: 'IRR', amountUnit: 'TOMAN' }}
        onChange={setCurrencies}
      >
        {({ currency, amountUnit }, replace) => (
          <>
            <FormField label={t('Currency')}>
              <Input
                dir="ltr"
                value={currency}
                maxLength={20}
                onChange={event => replace({ currency: event.target.value })}
              />
            </FormField>
            <FormField label={t('Unit of the amounts')}>
              <Input
                dir="ltr"
                value={amountUnit}
                maxLength={20}
                onChange={event => replace({ amountUnit: event.target.value })}
              />
            </FormField>
          </>
        )}
      </MappingList>
      <MappingList
        title={t('States of invoices')}
        idLabel={t('State there')}
        addLabel={t('Add state')}
        rows={states}
        empty={{ id: '', status: 'PAID' }}
        onChange={setStates}
      >
        {({ status }, replace) => (
          <ChoiceField
            label={t('What it means here')}
            value={status}
            onChange={next => replace({ status: next })}
            options={INVOICE_STATES.map(each => [each, stateNames[each]] as const)}
          />
        )}
      </MappingList>
      {!isSepidar && (
        <FormField
          label={t('Read contract')}
          error={readContract === undefined ? t('The read contract must be valid JSON.') : undefined}
        >
          <Textarea dir="ltr" rows={12} value={contract} onChange={event => setContract(event.target.value)} />
        </FormField>
      )}
      <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
        {t('I have compared this with the documentation of the program')}
      </Checkbox>
    </FormDialog>
  )
}
