import { useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { DefinitionDialog } from '#client/crm/configuration/shared/DefinitionDialog.tsx'
import { useDefinition } from '#client/crm/configuration/shared/useDefinition.ts'
import { useText } from '#client/crm/messaging/templates/copy.ts'
import { saveMessageTemplate } from '#client/crm/messaging/templates/data.ts'
import { SmsEstimate } from '#client/crm/messaging/templates/SmsEstimate.tsx'
import { usePurposeLabel } from '#client/crm/messaging/templates/usePurposeLabel.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { crmTemplateCatalogue } from '#common/crm/messaging/templates/crmTemplateCatalogue.ts'
import {
  addVariable,
  inBraces,
  messageTemplateVariables,
} from '#common/crm/messaging/templates/messageTemplateVariables.ts'
import { MESSAGE_PURPOSES } from '#common/crm/messaging/templates/records.ts'

interface MessageTemplateEditorProps {
  /** Missing for a new one. */
  template?: RecordOf<'CrmMessageTemplate'>
  onClose: () => void
}

/** Writes a template. Each time it is saved, one more version of it is there, and the ones before stay as they are. */
export default function MessageTemplateEditor({ template, onClose }: MessageTemplateEditorProps) {
  const t = useText()
  const { language } = useLanguage()
  const purposeLabel = usePurposeLabel()
  const [example, setExample] = useState('own')
  const definition = useDefinition(
    'CrmMessageTemplate',
    template,
    now => ({ purpose: now?.purpose ?? 'SERVICE', locale: now?.locale ?? language, body: now?.body ?? '' }),
    'CrmMessageTemplateVersion',
  )
  const { request, update, fields } = definition
  const { purpose, locale, body } = fields
  function begin(key: string) {
    setExample(key)
    const chosen = crmTemplateCatalogue.find(each => each.key === key)
    if (!chosen) return
    const { name, body, purpose } = chosen
    definition.replace({ name: name[language], body: body[language], purpose, locale: language })
  }
  return (
    <DefinitionDialog
      title={template ? t('Message template') : t('New template')}
      definition={{ ...definition, publishing: undefined }} // there are no drafts: what is saved counts
      isKeyGiven
      nameLabel={t('Template name')}
      saveLabel={t('Publish new version')}
      canSave={!!body.trim() && !!locale.trim()}
      save={input => request.send(saveMessageTemplate, { ...input, purpose, locale, body }, input.name)}
      onClose={onClose}
    >
      {!template && (
        <ChoiceField
          label={t('Start with reusable content')}
          value={example}
          onChange={begin}
          options={[
            ['own', t('Write your own or choose an example')],
            ...crmTemplateCatalogue.map(({ key, name }) => [key, name[language]] as const),
          ]}
          hint={t('Examples are drafts. Review content and recipient consent; no message is sent.')}
        />
      )}
      <div className="flex flex-wrap gap-lg">
        <ChoiceField
          label={t('Message purpose')}
          value={purpose}
          onChange={next => update('purpose', next)}
          options={MESSAGE_PURPOSES.map(each => [each, purposeLabel(each)] as const)}
        />
        <FormField label={t('Language (such as fa or en)')}>
          <Input dir="ltr" maxLength={35} value={locale} onChange={event => update('locale', event.target.value)} />
        </FormField>
      </div>
      <FormField label={t('Template text')}>
        <Textarea rows={7} maxLength={10_000} value={body} onChange={event => update('body', event.target.value)} />
      </FormField>
      <fieldset>
        <legend className="rd-label">{t('Add a variable to the end of the text')}</legend>
        <div className="flex flex-wrap gap-xs">
          {messageTemplateVariables.map(variable => (
            <Button
              key={variable}
              type="button"
              size="sm"
              variant="outline"
              onClick={() => update('body', addVariable(body, variable))}
            >
              <bdi dir="ltr">{inBraces(variable)}</bdi>
            </Button>
          ))}
        </div>
        <p className="mt-sm type-caption text-muted">
          {t('Record title requires a linked record. Campaign templates must omit this variable.')}
        </p>
      </fieldset>
      <SmsEstimate body={body} />
    </DefinitionDialog>
  )
}
