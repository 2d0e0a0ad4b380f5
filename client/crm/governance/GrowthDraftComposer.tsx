import { useText } from '#client/crm/governance/copy.ts'
import { GrowthDraftForm } from '#client/crm/governance/GrowthDraftForm.tsx'
import { useEntryName } from '#client/crm/governance/useEntryName.ts'
import { getFieldTypeLabel } from '#client/ui/fields/customFieldTypes.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaListPlus } from '#client/ui/icons/RiridaListPlus.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { type GrowthDraftEntry, MOST_DRAFT_ENTRIES } from '#common/crm/governance/records.ts'

const TYPES = ['text', 'number', 'checkbox', 'date', 'textarea'] as const
const nothing: GrowthDraftEntry[] = []

/** Gathers new properties in one draft. */
export function GrowthDraftComposer({ onSaved }: { onSaved: (draftId: string) => void }) {
  const t = useText()
  const nameOf = useEntryName()
  const draft = useCrmDraft('GROWTH_DRAFT', {
    name: '',
    entries: nothing,
    label: '',
    type: TYPES[0] as (typeof TYPES)[number],
    target: 'RECORD' as 'RECORD' | 'CUSTOMER',
  })
  const { fields, update, replace } = draft
  const { entries, label, type, target } = fields
  const canAdd = !!label.trim() && entries.length < MOST_DRAFT_ENTRIES
  const add = () => {
    const key = `draft_${crypto.randomUUID().replaceAll('-', '')}`
    const input = { name: label.trim(), type, target, visibility: 'SHARED' } as const
    replace({ entries: [...entries, { key, family: 'PROPERTY', input }], label: '' })
  }
  return (
    <SettingsPanel icon={RiridaListPlus} title={t('Draft new configuration together')}>
      <GrowthDraftForm
        draft={draft}
        nameLabel={t('Draft name')}
        saveLabel={t('Save configuration draft')}
        entries={entries}
        onSaved={onSaved}
      >
        <div className="grid items-end gap-md md:grid-cols-[2fr_1fr_1fr]">
          <FormField label={t('Configuration label')}>
            <Input
              dir="auto"
              maxLength={120}
              value={label}
              onChange={event => update('label', event.target.value)}
              // Enter adds what was just named, and saves nothing yet.
              onKeyDown={event => {
                if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
                event.preventDefault()
                if (canAdd) add()
              }}
            />
          </FormField>
          <ChoiceField
            label={t('Value type')}
            value={type}
            onChange={value => update('type', value)}
            options={TYPES.map(each => [each, getFieldTypeLabel(each)] as const)}
          />
          <ChoiceField
            label={t('Applies to')}
            value={target}
            onChange={value => update('target', value)}
            options={[
              ['RECORD', t('Records')],
              ['CUSTOMER', t('Customers')],
            ]}
          />
        </div>
        <Button type="button" variant="secondary" className="self-start" disabled={!canAdd} onClick={add}>
          <RiridaPlus size={16} />
          {t('Add change to draft')}
        </Button>
        {entries.length > 0 && (
          <ul>
            {entries.map(entry => (
              <li key={entry.key} className="flex min-h-row items-center gap-sm">
                <span className="min-w-0 flex-1 truncate">{nameOf(entry)}</span>
                <RiridaIconButton
                  label={`${t('Remove')}: ${entry.input.name}`}
                  onClick={() =>
                    update(
                      'entries',
                      entries.filter(({ key }) => key !== entry.key),
                    )
                  }
                >
                  <RiridaClose size={14} />
                </RiridaIconButton>
              </li>
            ))}
          </ul>
        )}
      </GrowthDraftForm>
      <p className="mt-lg type-caption text-muted">
        {t(
          'Preview validates the selected changes with the original writers and rolls the transaction back. Publishing is a separate reviewed action.',
        )}
      </p>
    </SettingsPanel>
  )
}
