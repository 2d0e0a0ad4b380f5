import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/governance/copy.ts'
import { GrowthDraftForm } from '#client/crm/governance/GrowthDraftForm.tsx'
import { allProperties } from '#client/crm/records/shared/fields/useFields.ts'
import { RiridaType } from '#client/ui/icons/RiridaType.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { besideOf } from '#common/crm/properties/besideOf.ts'
import { toField } from '#common/crm/properties/ownField.ts'

const allObjects = { limit: 200 } as const

/** Proposes other names for the properties that there are. */
export function ProposedNames({ onSaved }: { onSaved: (draftId: string) => void }) {
  const t = useText()
  const { language } = useLanguage()
  const { records } = useRecords('CrmProperty', allProperties)
  const { records: objects } = useRecords('CrmObject', allObjects)
  const properties = records.flatMap(({ current, ...property }) =>
    current && !property.archived ? { ...property, current, field: toField({ ...property, current }) } : [],
  )
  const fields = properties.map(({ field }) => field)
  const beside = besideOf(fields, objects, language)
  const draft = useCrmDraft('GROWTH_DRAFT', { name: '', labels: {} as Record<string, string> }, 'names')
  const { labels } = draft.fields
  /** Whoever reads its Persian name changes that one. */
  const persianOf = ({ current }: (typeof properties)[number]) => (language === 'fa' ? current.labelFa : undefined)
  const entries = properties.flatMap(property => {
    const { id, key, name } = property
    const label = labels[id]?.trim()
    const input = persianOf(property) ? { id, name, labelFa: label } : { id, name: label ?? '' }
    return label ? { key, family: 'PROPERTY' as const, input } : []
  })
  if (!properties.length) return null
  return (
    <SettingsPanel
      icon={RiridaType}
      title={t('Rename properties')}
      description={t(
        'Enter proposed labels for selected original properties. Values and outbound messages are unaffected by this preview.',
      )}
    >
      <GrowthDraftForm
        draft={draft}
        nameLabel={t('Simulation name')}
        saveLabel={t('Create reviewed draft')}
        entries={entries}
        onSaved={onSaved}
      >
        <div className="grid gap-md md:grid-cols-2">
          {properties.map(property => (
            <FormField
              key={property.id}
              label={
                <>
                  <bdi>{persianOf(property) || property.name}</bdi>{' '}
                  <span className="font-normal text-muted">{beside(property.field)}</span>
                </>
              }
            >
              <Input
                dir="auto"
                maxLength={120}
                placeholder={persianOf(property) || property.name}
                value={labels[property.id] ?? ''}
                onChange={event => draft.update('labels', { ...labels, [property.id]: event.target.value })}
              />
            </FormField>
          ))}
        </div>
      </GrowthDraftForm>
    </SettingsPanel>
  )
}
