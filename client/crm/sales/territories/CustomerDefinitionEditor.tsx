import { DefinitionDialog } from '#client/crm/configuration/shared/DefinitionDialog.tsx'
import { PersianNameField } from '#client/crm/configuration/shared/PersianNameField.tsx'
import { useDefinition } from '#client/crm/configuration/shared/useDefinition.ts'
import { useCustomerDefinitions } from '#client/crm/sales/shared/useCustomerDefinitions.ts'
import { useText } from '#client/crm/sales/territories/copy.ts'
import { saveLifecycleStage, saveTerritory } from '#client/crm/sales/territories/data.ts'
import type { CustomerDefinitionEditing } from '#client/crm/sales/territories/openTerritories.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface EditorProps<K extends CustomerDefinitionEditing['kind']> {
  /** Missing for a new one. */
  opened?: RecordOf<K>
  onClose: () => void
}

export default function CustomerDefinitionEditor(props: CustomerDefinitionEditing & { onClose: () => void }) {
  return props.kind === 'CrmTerritory' ? <TerritoryEditor {...props} /> : <StageEditor {...props} />
}

function TerritoryEditor({ opened, onClose }: EditorProps<'CrmTerritory'>) {
  const t = useText()
  const definition = useDefinition(
    'CrmTerritory',
    opened,
    now => ({ labelFa: now?.labelFa ?? '' }),
    'CrmTerritoryVersion',
    { isPublished: true },
  )
  const { fields, request, update } = definition
  return (
    <DefinitionDialog
      title={opened ? t('Territory') : t('Add territory')}
      definition={definition}
      hasFixedKey
      save={input => request.send(saveTerritory, { ...input, labelFa: fields.labelFa }, input.name)}
      onClose={onClose}
      className="md:w-[480px]"
    >
      <PersianNameField value={fields.labelFa} onChange={labelFa => update('labelFa', labelFa)} />
    </DefinitionDialog>
  )
}

function StageEditor({ opened, onClose }: EditorProps<'CrmLifecycleStage'>) {
  const t = useText()
  const definition = useDefinition(
    'CrmLifecycleStage',
    opened,
    now => ({ labelFa: now?.labelFa ?? '', nextKeys: now?.nextKeys ?? [] }),
    'CrmLifecycleStageVersion',
    { isPublished: true },
  )
  const { fields, request, update } = definition
  const { labelFa, nextKeys } = fields
  const { definitions } = useCustomerDefinitions('CrmLifecycleStage')
  const others = definitions.filter(({ id, archived }) => id !== opened?.id && !archived)
  return (
    <DefinitionDialog
      title={opened ? t('Lifecycle stage') : t('Add stage')}
      definition={definition}
      hasFixedKey
      save={input => request.send(saveLifecycleStage, { ...input, labelFa, nextKeys }, input.name)}
      onClose={onClose}
      className="md:w-[480px]"
    >
      <PersianNameField value={labelFa} onChange={labelFa => update('labelFa', labelFa)} />
      {others.length > 0 && (
        <fieldset className="grid gap-xs">
          <legend className="rd-label">{t('Allowed next lifecycle stages')}</legend>
          {others.map(({ id, key, label }) => (
            <Checkbox
              key={id}
              checked={nextKeys.includes(key)}
              onCheckedChange={isOn =>
                update('nextKeys', isOn ? [...nextKeys, key] : nextKeys.filter(each => each !== key))
              }
            >
              <bdi>{label}</bdi>
            </Checkbox>
          ))}
        </fieldset>
      )}
    </DefinitionDialog>
  )
}
