import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { DefinitionDialog } from '#client/crm/configuration/shared/DefinitionDialog.tsx'
import { useDefinition } from '#client/crm/configuration/shared/useDefinition.ts'
import { useText } from '#client/crm/imports/copy.ts'
import { saveImportMapping } from '#client/crm/imports/data.ts'
import type { ImportMappingProps } from '#client/crm/imports/openImportMapping.ts'
import { useOwnFields } from '#client/crm/records/shared/fields/useFields.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'

type Names = Record<string, string>

/** What another system calls the properties of customers and the stages of deals. */
export default function ImportMappingEditor({
  opened,
  onSaved,
  onClose,
}: ImportMappingProps & { onClose: () => void }) {
  const t = useText()
  const { language } = useLanguage()
  const own = useOwnFields('CUSTOMER').filter(({ type }) => type !== 'formula')
  const { records: pipelines } = useRecords('CrmPipeline', { query: { archived: false }, sort: 'created_date' })
  const definition = useDefinition('CrmImportMapping', opened, now => ({
    fieldNames: Object.fromEntries((now?.fields ?? []).map(({ name, theirs }) => [name, theirs])) as Names,
    stageNames: Object.fromEntries((now?.stages ?? []).map(({ stage_id, theirs }) => [stage_id, theirs])) as Names,
  }))
  const { fieldNames, stageNames } = definition.fields
  const given = (names: Names) =>
    Object.entries(names).flatMap(([ours, theirs]) => (theirs.trim() ? [[ours, theirs.trim()] as const] : []))
  return (
    <DefinitionDialog
      title={t('Repeatable migration mapping')}
      definition={definition}
      save={async input => {
        const fields = given(fieldNames).map(([name, theirs]) => ({ name, theirs }))
        const stages = given(stageNames).map(([stage_id, theirs]) => ({ stage_id, theirs }))
        onSaved(await definition.request.send(saveImportMapping, { ...input, fields, stages }, input.name))
      }}
      onClose={onClose}
    >
      {own.map(({ name, title }) => (
        <FormField key={name} label={pickLanguageText(language, ...title)}>
          <Input
            dir="auto"
            maxLength={200}
            placeholder={t('Original properties_json key')}
            value={fieldNames[name] ?? ''}
            onChange={event => definition.update('fieldNames', { ...fieldNames, [name]: event.target.value })}
          />
        </FormField>
      ))}
      {pipelines.flatMap(pipeline =>
        pipeline.stages.map(({ id, name }) => (
          <FormField key={id} label={<bdi>{pipelines.length > 1 ? `${pipeline.name} · ${name}` : name}</bdi>}>
            <Input
              dir="auto"
              maxLength={200}
              placeholder={t('Original source stage name')}
              value={stageNames[id] ?? ''}
              onChange={event => definition.update('stageNames', { ...stageNames, [id]: event.target.value })}
            />
          </FormField>
        )),
      )}
    </DefinitionDialog>
  )
}
