/*
 * Draws the inputs for the content of a template, for messages and emails alike. It holds none of
 * that content itself: the values come in through fields, and a change goes out through replace as
 * just the keys that differ. Its one piece of state is which example is selected. Whether a
 * subject is there decides between email and message, and with that the labels, the examples, the
 * variables and the size of the text area.
 */
import { useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/messaging/templates/copy.ts'
import { usePurposeLabel } from '#client/crm/messaging/templates/usePurposeLabel.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { crmTemplateCatalogue, emailTemplateCatalogue } from '#common/crm/messaging/templates/crmTemplateCatalogue.ts'
import {
  addVariable,
  campaignVariables,
  inBraces,
  messageTemplateVariables,
  templateDirection,
} from '#common/crm/messaging/templates/messageTemplateVariables.ts'
import { type EmailTemplateContent, MESSAGE_PURPOSES } from '#common/crm/messaging/templates/records.ts'

/**
 * One shape for both kinds: the email content with its subject made optional, so that a message
 * can leave it out.
 */
type Fields = Omit<EmailTemplateContent, 'subject'> & { subject?: string }

interface TemplateFieldsProps {
  /** Only a new one can begin with an example. */
  isNew: boolean
  /** With a subject it is for emails. */
  fields: Fields
  /**
   * Takes a part of the fields and leaves the others as they are. The name is allowed here
   * although it is not among the fields, because choosing an example also names the template.
   */
  replace: (values: Partial<Fields & { name: string }>) => void
}

/** What a template says, and to what end. */
export function TemplateFields({ isNew, fields, replace }: TemplateFieldsProps) {
  const t = useText()
  const { language } = useLanguage()
  const purposeLabel = usePurposeLabel()
  const [example, setExample] = useState('own')
  const { purpose, locale, subject, body } = fields
  // Compared with undefined, not tested for being truthy: a new email begins with an empty subject
  // and must still count as an email.
  const isEmail = subject !== undefined
  // One direction for each line that has one; a line without any adds nothing. Two 'rtl' lines and
  // a line without direction leave one distinct value, and the text area takes 'rtl'. With one
  // 'rtl' and one 'ltr' line there are two, and with an empty body none, so it falls back to
  // 'auto'.
  const directions = body.split('\n').flatMap(line => templateDirection(line) ?? [])
  const examples = isEmail ? emailTemplateCatalogue : crmTemplateCatalogue
  function begin(key: string) {
    setExample(key)
    const chosen = examples.find(each => each.key === key)
    // A key without an entry in the catalogue, as 'own' is meant to be, changes just the
    // selection. What has been written or filled in by then stays.
    if (!chosen) return
    const name = chosen.name[language]
    const { purpose, body } = chosen
    // Replaces what was typed before in these fields. The locale is set along with the body, as
    // the text is taken in the language of the interface. The subject goes along for emails only:
    // given to a message, it would turn the whole form into one for emails.
    replace({ name, purpose, body: body[language], locale: language, ...(isEmail && { subject: name }) })
  }
  // A variable is added to the end of the body, not at the cursor. Its buttons need type="button",
  // since a plain button inside a form would submit it.
  return (
    <>
      {isNew && (
        <ChoiceField
          label={t('Start with reusable content')}
          value={example}
          onChange={begin}
          options={[
            ['own', t('Write your own or choose an example')],
            ...examples.map(({ key, name }) => [key, name[language]] as const),
          ]}
          hint={
            isEmail
              ? t('Examples are drafts. Review content and consent; no email is sent.')
              : t('Examples are drafts. Review content and recipient consent; no message is sent.')
          }
        />
      )}
      <div className="flex flex-wrap gap-lg">
        <ChoiceField
          label={isEmail ? t('Email purpose') : t('Message purpose')}
          value={purpose}
          onChange={purpose => replace({ purpose })}
          options={MESSAGE_PURPOSES.map(each => [each, purposeLabel(each)] as const)}
        />
        <FormField label={t('Language (such as fa or en)')}>
          <Input dir="ltr" maxLength={35} value={locale} onChange={event => replace({ locale: event.target.value })} />
        </FormField>
      </div>
      {isEmail && (
        <FormField label={t('Email subject')}>
          <Input
            dir={templateDirection(subject) ?? 'auto'}
            maxLength={998}
            value={subject}
            onChange={event => replace({ subject: event.target.value })}
          />
        </FormField>
      )}
      <FormField label={isEmail ? t('Email message') : t('Template text')}>
        <Textarea
          // Left to itself, each line runs as its first letter, also one that begins with a variable.
          dir={new Set(directions).size === 1 ? directions[0] : 'auto'}
          rows={isEmail ? 10 : 7}
          maxLength={10_000}
          value={body}
          onChange={event => replace({ body: event.target.value })}
        />
      </FormField>
      <fieldset>
        <legend className="rd-label">{t('Add a variable to the end of the text')}</legend>
        <div className="flex flex-wrap gap-xs">
          {(isEmail ? campaignVariables : messageTemplateVariables).map(variable => (
            <Button
              key={variable}
              type="button"
              size="sm"
              variant="outline"
              onClick={() => replace({ body: addVariable(body, variable) })}
            >
              <bdi dir="ltr">{inBraces(variable)}</bdi>
            </Button>
          ))}
        </div>
        {!isEmail && (
          <p className="mt-sm type-caption text-muted">
            {t('Record title requires a linked record. Campaign templates must omit this variable.')}
          </p>
        )}
      </fieldset>
    </>
  )
}
