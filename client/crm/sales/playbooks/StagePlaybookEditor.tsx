import { useLanguage } from '#client/core/text/useLanguage.ts'
import { DefinitionDialog } from '#client/crm/configuration/shared/DefinitionDialog.tsx'
import { useDefinition } from '#client/crm/configuration/shared/useDefinition.ts'
import { CheckList } from '#client/crm/foundation/shared/CheckList.tsx'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { useText } from '#client/crm/sales/playbooks/copy.ts'
import { configureStagePlaybook } from '#client/crm/sales/playbooks/data.ts'
import { useAskedFields } from '#client/crm/sales/playbooks/useAskedFields.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import type { SalesStage } from '#common/crm/configuration/records.ts'
import { PARTICIPANT_ROLES, type ParticipantRole, participantRoleLabels } from '#common/crm/messaging/mail/records.ts'

interface StagePlaybookEditorProps {
  stage: SalesStage
  /** Missing where the stage has none yet. */
  playbook?: RecordOf<'CrmStagePlaybook'>
  onClose: () => void
}

/** What a stage asks of the deals that come into it, and what helps those who sell to get them there. */
export default function StagePlaybookEditor({ stage, playbook, onClose }: StagePlaybookEditorProps) {
  const t = useText()
  const { language } = useLanguage()
  const { titleOf } = useFieldWords()
  const options = useAskedFields().map(field => ({ id: field.name, name: titleOf(field) }))
  const definition = useDefinition(
    'CrmStagePlaybook',
    playbook,
    now => ({
      guidance: now?.guidance ?? '',
      requiredProperties: now?.requiredProperties ?? [],
      participantRoles: now?.participantRoles ?? [],
      requireNextAction: !!now?.requireNextAction,
      allowManagerException: !!now?.allowManagerException,
    }),
    'CrmStagePlaybookVersion',
    { isPublished: true, subject: stage.id },
  )
  const { request, update } = definition
  const { name: _name, key: _key, ...content } = definition.fields
  return (
    <DefinitionDialog
      title={t('Playbook for “{0}”', stage.name)}
      nameLabel={t('Playbook name')}
      definition={definition}
      isKeyGiven
      save={input => request.send(configureStagePlaybook, { ...input, ...content, key: stage.id }, input.name)}
      onClose={onClose}
      className="rd-dialog--long md:w-[520px]"
    >
      <FormField label={t('Sales guidance')}>
        <Textarea
          dir="auto"
          rows={3}
          maxLength={4000}
          value={content.guidance}
          onChange={event => update('guidance', event.target.value)}
        />
      </FormField>
      <CheckList
        label={t('Properties required to enter')}
        options={options}
        chosen={content.requiredProperties}
        onChange={names => update('requiredProperties', names)}
      />
      <CheckList
        label={t('Reviewed participant roles')}
        options={PARTICIPANT_ROLES.map(id => ({ id, name: pickLanguageText(language, ...participantRoleLabels[id]) }))}
        chosen={content.participantRoles}
        onChange={roles => update('participantRoles', roles as ParticipantRole[])}
      />
      <div className="flex flex-col gap-sm">
        <Checkbox checked={content.requireNextAction} onCheckedChange={is => update('requireNextAction', is)}>
          {t('Require an open native task or future meeting.')}
        </Checkbox>
        <Checkbox checked={content.allowManagerException} onCheckedChange={is => update('allowManagerException', is)}>
          {t('Allow reviewed manager exceptions')}
        </Checkbox>
      </div>
      <p className="rd-hint">
        {t(
          'Requirements apply when entering this stage through every route. Keep the initial stage suitable for creating a case.',
        )}
      </p>
    </DefinitionDialog>
  )
}
