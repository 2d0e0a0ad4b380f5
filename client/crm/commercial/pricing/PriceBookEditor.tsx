import { useRecord } from '#client/core/data/useRecord.ts'
import { useText } from '#client/crm/commercial/pricing/copy.ts'
import { createBook, saveBook } from '#client/crm/commercial/pricing/data.ts'
import { useBookLevel } from '#client/crm/commercial/pricing/useBookLevel.ts'
import { CurrencyChoice } from '#client/crm/foundation/shared/CurrencyChoice.tsx'
import { useCrmPeople } from '#client/crm/records/shared/useCrmPeople.ts'
import { useUsualCurrency } from '#client/crm/records/shared/useUsualCurrency.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { CrmCurrentVersionNotice } from '#client/ui/requests/CrmCurrentVersionNotice.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'

interface PriceBookEditorProps {
  /** Missing for a new one. */
  book?: RecordOf<'CrmPriceBook'>
  onSaved?: (book: RecordOf<'CrmPriceBook'>) => void
  onClose: () => void
}

const NO_TEAM = 'none'

export default function PriceBookEditor({ book: opened, onSaved, onClose }: PriceBookEditorProps) {
  const t = useText()
  const { teams } = useCrmPeople()
  const { record: book = opened } = useRecord('CrmPriceBook', opened?.id)
  const { canShare } = useBookLevel(book)
  const usual = useUsualCurrency(!book)
  const draft = useCrmDraft(
    'COMMERCIAL_CONFIGURATION',
    {
      name: book?.name ?? '',
      currency: book?.currency ?? usual,
      team_id: book?.team_id ?? null,
      archived: !!book?.archived,
    },
    book?.id ?? 'new book',
  )
  const { fields, changes, request, update } = draft
  const name = fields.name.trim()
  async function save() {
    const { currency, team_id } = fields
    const { team_id: team, archived } = changes
    const saved = book
      ? await request.send(
          saveBook,
          { book_id: book.id, revision: book.record_revision, name, team_id: team, archived },
          name,
        )
      : await request.send(createBook, { name, currency, team_id }, name)
    onSaved?.(saved)
  }
  return (
    <DraftDialog
      title={book ? t('Edit price book') : t('New price book')}
      description={t('Prices belong to this book; products stay in the shared catalog.')}
      saveLabel={t('Save')}
      canSave={!!name && (draft.isChanged || !book)}
      draft={draft}
      save={save}
      onClose={onClose}
    >
      <CrmCurrentVersionNotice draft={draft} />
      <div className="flex gap-lg">
        <FormField label={t('Name')} className="flex-1">
          <Input
            // oxlint-disable-next-line jsx-a11y/no-autofocus -- a new one begins with its name
            autoFocus={!book}
            dir="auto"
            maxLength={120}
            value={fields.name}
            onChange={event => update('name', event.target.value)}
          />
        </FormField>
        {!book && (
          <FormField label={t('Currency (IRR = rial)')}>
            <CurrencyChoice value={fields.currency} onChange={currency => update('currency', currency)} />
          </FormField>
        )}
      </div>
      {(!book || canShare) && (
        <ChoiceField
          label={t('Assigned team')}
          value={fields.team_id ?? NO_TEAM}
          onChange={team => update('team_id', team === NO_TEAM ? null : team)}
          options={[[NO_TEAM, t('No assigned team')], ...teams.map(team => [team.id, team.name] as const)]}
        />
      )}
      {book && (
        <Checkbox checked={fields.archived} onCheckedChange={archived => update('archived', archived)}>
          {t('Archive this book; keep quotation history')}
        </Checkbox>
      )}
    </DraftDialog>
  )
}
