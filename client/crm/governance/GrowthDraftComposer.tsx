import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useTypedDecimal } from '#client/crm/foundation/shared/useTypedDecimal.ts'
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
import { type DraftedFamily, type GrowthDraftEntry, MOST_DRAFT_ENTRIES } from '#common/crm/governance/records.ts'
import { recordKindLabel } from '#common/crm/records/recordLabels.ts'
import { CRM_RECORD_KINDS, type CrmRecordKind } from '#common/crm/records/records.ts'

/** What somebody has chosen for the next change. */
interface NextChange {
  label: string
  family: DraftedFamily
  type: (typeof TYPES)[number]
  target: 'RECORD' | 'CUSTOMER'
  points: string
  kind: CrmRecordKind
}

function entryOf({ label, family, type, target, points, kind }: NextChange): GrowthDraftEntry {
  const key = `draft_${crypto.randomUUID().replaceAll('-', '')}`
  const name = label.trim()
  if (family === 'SEGMENT')
    return {
      key,
      family,
      input: { name, visibility: 'WORKSPACE', definition: { customers: null, records: [{ kind, filters: {} }] } },
    }
  if (family === 'SCORING') {
    const qualified = { id: 'qualified', field: 'lead.status', op: 'is', value: 'QUALIFIED', points: Number(points) }
    return { key, family, input: { name, conditions: [qualified], engagement: [], routeFromTerritory: false } }
  }
  return { key, family, input: { name, type, target, visibility: 'SHARED' } }
}

const TYPES = ['text', 'number', 'checkbox', 'date', 'textarea'] as const
const nothing: GrowthDraftEntry[] = []
const first: NextChange = { label: '', family: 'PROPERTY', type: 'text', target: 'RECORD', points: '10', kind: 'DEAL' }
const arePoints = (number: string) => /^-?\d+$/.test(number) && Math.abs(Number(number)) <= 1000

/** Gathers new properties, scoring rules and segments in one draft. */
export function GrowthDraftComposer({ onSaved }: { onSaved: (draftId: string) => void }) {
  const t = useText()
  const { language } = useLanguage()
  const nameOf = useEntryName()
  const draft = useCrmDraft('GROWTH_DRAFT', {
    name: '',
    entries: nothing,
    ...first,
  })
  const { fields, update, replace } = draft
  const { entries, label, family, type, target, points, kind } = fields
  const typed = useTypedDecimal({ value: points, isFit: arePoints, onChange: next => update('points', next ?? '') })
  const canAdd = !!label.trim() && entries.length < MOST_DRAFT_ENTRIES && (family !== 'SCORING' || arePoints(points))
  const add = () => replace({ entries: [...entries, entryOf(fields)], label: '' })
  return (
    <SettingsPanel icon={RiridaListPlus} title={t('Draft new configuration together')}>
      <GrowthDraftForm
        draft={draft}
        nameLabel={t('Draft name')}
        saveLabel={t('Save configuration draft')}
        entries={entries}
        onSaved={onSaved}
      >
        <div className="grid items-end gap-md md:grid-cols-2">
          <ChoiceField
            label={t('Configuration family')}
            value={family}
            onChange={value => update('family', value)}
            options={[
              ['PROPERTY', t('Property')],
              ['SCORING', t('Lead scoring')],
              ['SEGMENT', t('Customer segment')],
            ]}
          />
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
          {family === 'SCORING' && (
            <FormField label={t('Points for a qualified lead')}>
              <Input {...typed.field} aria-invalid={typed.isWrong || undefined} />
            </FormField>
          )}
          {family === 'SEGMENT' && (
            <ChoiceField
              label={t('Customers with this record kind')}
              value={kind}
              onChange={value => update('kind', value)}
              options={CRM_RECORD_KINDS.map(each => [each, recordKindLabel(each, language)] as const)}
            />
          )}
          {family === 'PROPERTY' && (
            <>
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
            </>
          )}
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
