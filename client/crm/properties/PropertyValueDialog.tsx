import { useState } from 'react'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/properties/copy.ts'
import { saveProperty } from '#client/crm/properties/data.ts'
import type { Holding } from '#client/crm/properties/openPropertyValue.ts'
import { suggestionFor } from '#client/crm/properties/suggestionFor.ts'
import { usePropertyRows } from '#client/crm/properties/usePropertyRows.ts'
import { FieldInput } from '#client/crm/records/shared/fields/FieldInput.tsx'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { WaitingEditor } from '#client/crm/records/shared/WaitingEditor.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { PropertyValueRow } from '#common/crm/properties/functions.ts'

interface PropertyValueDialogProps extends Holding {
  property_id: string
  onClose: () => void
}

/** Fills in one property. What others do to the same one meanwhile, the person is told. */
export default function PropertyValueDialog({ property_id, onClose, ...holding }: PropertyValueDialogProps) {
  const from = usePropertyRows(holding)
  const found = from.answer?.find(({ field }) => field.own!.id === property_id)
  // Once it is open it stays, also if the property was retired since: the server then says so.
  const [known, setKnown] = useState(found)
  if (found && found !== known) setKnown(found)
  if (!known)
    return (
      <WaitingEditor from={{ isLoading: from.isLoading, error: from.error, reload: from.reload }} onClose={onClose} />
    )
  return <ValueForm row={known} holding={holding} onClose={onClose} />
}

interface ValueFormProps {
  row: PropertyValueRow
  holding: Holding
  onClose: () => void
}

function ValueForm({ row, holding, onClose }: ValueFormProps) {
  const t = useText()
  const { titleOf, textOf } = useFieldWords()
  const { decimal } = useCrmFormatters()
  const [isClearing, setIsClearing] = useState(false)
  const { field, revision, named } = row
  const { id: property_id, schema } = field.own!
  const suggested = suggestionFor(row)
  const held: unknown = row.value ?? suggested ?? (field.type === 'flag' ? false : '')
  const draft = useCrmDraft('CRM_PROPERTY', { value: held }, `${holding.target_id} ${property_id}`)
  const { value } = draft.fields
  const title = titleOf(field)
  const isOvertaken = draft.overtaken.length > 0
  const send = (value: unknown) =>
    draft.request.send(saveProperty, { ...holding, property_id, revision, value: value === '' ? null : value }, title)
  const isEmpty = row.value === undefined || row.value === null
  // An unticked box that somebody saves means "No".
  const isNew = suggested !== undefined || (isEmpty && field.type === 'flag')
  const { decimalPlaces } = schema.numberPolicy ?? {}
  return (
    <DraftDialog
      title={title}
      saveLabel={t('Save value')}
      canSave={draft.isChanged || isNew}
      draft={draft}
      save={() => send(value)}
      onClose={onClose}
      className="md:w-[440px]"
    >
      {isOvertaken && (
        <Notice>
          {t(
            'Somebody else has changed this to “{0}”. If you save, yours replaces it.',
            textOf(field, row.value) || '—',
          )}
        </Notice>
      )}
      {suggested !== undefined && !draft.isChanged && (
        <Notice>{t('This is a suggested default. Save the value to apply it.')}</Notice>
      )}
      <FieldInput
        field={field}
        values={{ [field.name]: value }}
        onChange={changes => draft.update('value', changes[field.name])}
        named={named?.title}
      />
      {decimalPlaces !== undefined && (
        <p className="rd-hint">{t('Maximum decimal places: {0}', decimal(String(decimalPlaces)))}</p>
      )}
      {!schema.required && !isEmpty && (
        <div>
          {isClearing ? (
            <Notice
              action={
                <Button
                  type="button"
                  size="sm"
                  variant="secondary"
                  onClick={() => {
                    setIsClearing(false)
                    draft.update('value', '')
                  }}
                >
                  {t('Confirm clear')}
                </Button>
              }
            >
              {t('Clear the current value? History will be retained.')}
            </Notice>
          ) : (
            value !== '' && (
              <Button type="button" variant="ghost" size="sm" onClick={() => setIsClearing(true)}>
                {t('Clear value')}
              </Button>
            )
          )}
        </div>
      )}
    </DraftDialog>
  )
}
