import { DefinitionDialog } from '#client/crm/configuration/shared/DefinitionDialog.tsx'
import { PersianNameField } from '#client/crm/configuration/shared/PersianNameField.tsx'
import { useDefinition } from '#client/crm/configuration/shared/useDefinition.ts'
import { useText } from '#client/crm/properties/copy.ts'
import { configureObject } from '#client/crm/properties/data.ts'
import type { RecordOf } from '#common/core/records.ts'

interface ObjectEditorProps {
  /** Missing for a new one. */
  object?: RecordOf<'CrmObject'>
  onClose: () => void
}

/** What a custom object is called. Its fields are properties of their own. */
export default function ObjectEditor({ object, onClose }: ObjectEditorProps) {
  const t = useText()
  const definition = useDefinition('CrmObject', object, now => ({ labelFa: now?.labelFa ?? '' }))
  const { labelFa } = definition.fields
  return (
    <DefinitionDialog
      title={object ? t('Custom object') : t('Add custom object')}
      definition={definition}
      save={input => definition.request.send(configureObject, { ...input, labelFa: labelFa.trim() }, input.name)}
      onClose={onClose}
      className="md:w-[480px]"
    >
      <PersianNameField value={labelFa} onChange={labelFa => definition.update('labelFa', labelFa)} />
    </DefinitionDialog>
  )
}
