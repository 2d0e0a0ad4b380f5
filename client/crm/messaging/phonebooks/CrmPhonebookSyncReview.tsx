import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/messaging/phonebooks/copy.ts'
import { reviewPhonebookEntry, writePhonebookEntry } from '#client/crm/messaging/phonebooks/data.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { PhonebookReview } from '#common/crm/messaging/phonebooks/functions.ts'

/** A number, and the profile that has it. */
export interface PhoneChoice {
  customer_id: string
  phone: string
  name: string
}

interface CrmPhonebookSyncReviewProps {
  phones: PhoneChoice[]
  groups: RecordOf<'PhonebookGroup'>[]
  onClose: () => void
}

/** Shows what a phone book has of a number, and what it would have then. */
export function CrmPhonebookSyncReview({ phones, groups, onClose }: CrmPhonebookSyncReviewProps) {
  const t = useText()
  const [place, setPlace] = useState('0')
  const [group_id, setGroup] = useState(groups[0]?.id ?? '')
  const { customer_id, phone, name } = phones[Number(place)] ?? phones[0]!
  const choice = { group_id, customer_id, phone }
  const key = JSON.stringify(choice)
  const { answer, isLoading, error, reload } = useAnswer(() => reviewPhonebookEntry(choice), undefined, key)
  const [isReviewed, setIsReviewed] = useReview(key, answer)
  const request = useRequest('PHONEBOOK_SYNC', customer_id)
  return (
    <FormDialog
      title={t('Review phonebook projection')}
      saveLabel={t('Write reviewed phonebook projection')}
      canSave={!!answer && isReviewed}
      request={request}
      save={() => {
        const reviewed = { name: answer!.name, entry_revision: answer!.entry?.revision ?? null }
        return request.send(writePhonebookEntry, { ...choice, ...reviewed }, name)
      }}
      onClose={onClose}
    >
      {phones.length > 1 && (
        <ChoiceField
          label={t('Original contact')}
          value={place}
          onChange={setPlace}
          options={phones.map((each, at) => [String(at), `\u2066${each.phone}\u2069 · ${each.name}`])}
        />
      )}
      <ChoiceField
        label={t('Verified group')}
        value={group_id}
        onChange={setGroup}
        options={groups.map(group => [group.id, group.name])}
      />
      <ErrorNotice error={error} onRetry={reload} />
      {answer ? <Entry review={answer} /> : isLoading && <WaitingRows className="h-row" />}
      <Checkbox checked={isReviewed} disabled={!answer} onCheckedChange={setIsReviewed}>
        {t('I reviewed this exact customer, contact and current provider group for writing.')}
      </Checkbox>
    </FormDialog>
  )
}

function Entry({ review: { name, phone, entry } }: { review: PhonebookReview }) {
  const t = useText()
  return (
    <div className="grid gap-sm">
      <p className="font-medium">
        <bdi>{name}</bdi> · <bdi dir="ltr">{phone}</bdi>
      </p>
      {entry && (
        <p>
          {t('Current projection')}: <bdi>{entry.name || '—'}</bdi> · <bdi dir="ltr">{entry.phone || '—'}</bdi>
        </p>
      )}
      <p>
        {entry
          ? t('The existing provider item will be updated only at this reviewed revision.')
          : t('A new item will use this original contact’s stable key.')}
      </p>
      <p className="text-muted">
        {t(
          'Other provider fields are preserved. An unconfirmed write is never repeated; reconcile the original result. The canonical Ririda customer and contact remain authoritative.',
        )}
      </p>
    </div>
  )
}
