import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/crm/commercial/pricing/copy.ts'
import { assignmentLifecycle, saveAssignment } from '#client/crm/commercial/pricing/data.ts'
import type { PriceAssignment } from '#client/crm/commercial/pricing/openPricing.ts'
import { useRecordLevels } from '#client/crm/records/shared/useRecordLevel.ts'
import { CommandGroup, CommandItem } from '#client/ui/command/Command.tsx'
import { FoundSelect } from '#client/ui/command/FoundSelect.tsx'
import { useFinding } from '#client/ui/command/useFinding.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import { useReview } from '#client/ui/requests/useReview.ts'
import { mentions } from '#common/core/words.ts'
import { MOST_PRICE_BOOKS } from '#common/crm/commercial/pricing/records.ts'

/** Chooses the price book of a customer, for the currency of that, or ends it. */
export default function CustomerPriceAssignmentEditor(props: PriceAssignment & { onClose: () => void }) {
  const { profiles = [], assigned, isLifecycle, onClose } = props
  const t = useText()
  const { text, close, select } = useFinding()
  const levelOf = useRecordLevels()
  const books = useRecords('CrmPriceBook', { query: { archived: false }, sort: 'name', limit: MOST_PRICE_BOOKS })
  const [profile, setProfile] = useState(props.customer.id)
  const customer = profiles.find(({ id }) => id === profile) ?? props.customer
  const draft = useCrmDraft(
    'COMMERCIAL_CONFIGURATION',
    { book_id: assigned?.book.id ?? '' },
    `prices of ${props.customer.id} ${assigned?.id ?? ''}`,
  )
  const { book_id } = draft.fields
  const chosen = books.records.find(({ id }) => id === book_id)
  const [isReviewed, setIsReviewed] = useReview(customer.id, book_id, chosen?.currency, assigned?.revision)
  const canChoose = !!chosen && (draft.isChanged || !!assigned?.retired)
  function save() {
    const { send } = draft.request
    const name = `${customer.name}: ${chosen?.name ?? assigned?.book.name}`
    const of = { customer_id: customer.id, revision: assigned?.revision }
    if (isLifecycle && assigned)
      return send(assignmentLifecycle, { ...of, assignment_id: assigned.id, retired: !assigned.retired }, name)
    return send(saveAssignment, { ...of, assignment_id: assigned?.id, book_id }, name)
  }
  return (
    <DraftDialog
      title={isLifecycle ? t('Review assignment state') : t('Assign customer price book')}
      description={t('This assignment belongs only to the original customer profile and currency.')}
      saveLabel={t('Save reviewed assignment')}
      canSave={isReviewed && (isLifecycle || canChoose)}
      draft={draft}
      save={save}
      onClose={onClose}
    >
      {profiles.length > 1 && (
        <ChoiceField
          label={t('Customer profile')}
          value={customer.id}
          onChange={setProfile}
          options={profiles.map(({ id, name }) => [id, name] as const)}
        />
      )}
      {isLifecycle ? (
        <p>
          <b>
            <bdi>{assigned?.book.name}</bdi> · {assigned?.currency}
          </b>
          <br />
          {assigned?.retired
            ? t('Restore the same original book and currency after current review.')
            : t('Retire this assignment. Its history stays available to authorized viewers.')}
        </p>
      ) : (
        <FoundSelect
          {...select}
          from={books}
          label={t('Price book')}
          chosen={chosen ? `${chosen.name} · ${chosen.currency}` : undefined}
          placeholder={t('Choose a price book')}
          words={{ search: t('Find an eligible price book'), none: t('No accessible price books match.') }}
        >
          <CommandGroup>
            {books.records
              .filter(book => !assigned || book.currency === assigned.currency)
              .filter(book => levelOf(book).canEdit && mentions([book.name, book.currency], text))
              .map(({ id, name, currency }) => (
                <CommandItem
                  key={id}
                  value={id}
                  onSelect={() => {
                    draft.update('book_id', id)
                    close()
                  }}
                >
                  <bdi className="truncate">{name}</bdi>
                  <bdi className="text-muted">{currency}</bdi>
                  {id === book_id && <CheckGlyph className="rd-menu-mark ms-auto" />}
                </CommandItem>
              ))}
          </CommandGroup>
        </FoundSelect>
      )}
      <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
        {t('I reviewed this original profile, currency and exact price-book assignment.')}
      </Checkbox>
    </DraftDialog>
  )
}
