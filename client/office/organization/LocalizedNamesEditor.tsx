import { useText } from '#client/office/organization/copy.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { directionOf, type Language, languageNames, languages } from '#common/core/text/language.ts'
import type { LocalizedNames } from '#common/office/records.ts'

interface LocalizedNamesEditorProps {
  /** In the primary language. */
  name: string
  localizedNames: LocalizedNames
  onName: (name: string) => void
  onNames: (names: LocalizedNames) => void
  nameLabel: string
  disabled?: boolean
}

/** A name, and what it is in other languages. */
export function LocalizedNamesEditor(props: LocalizedNamesEditorProps) {
  const { name, localizedNames, onName, onNames, nameLabel, disabled } = props
  const t = useText()
  const { primary, translations } = localizedNames
  const given = Object.entries(translations) as [Language, string][]
  const missing = languages.filter(language => language !== primary && !(language in translations))
  const change = (translations: LocalizedNames['translations']) => onNames({ ...localizedNames, translations })
  const inputFor = (language: Language, value: string, onChange: (value: string) => void) => (
    <Input
      required
      lang={language}
      dir={directionOf(language)}
      maxLength={160}
      disabled={disabled}
      value={value}
      onChange={event => onChange(event.target.value)}
    />
  )
  return (
    <>
      <FormField label={`${nameLabel} (${languageNames[primary]})`}>{inputFor(primary, name, onName)}</FormField>
      {given.map(([language, value]) => (
        <FormField key={language} label={languageNames[language]}>
          <div className="flex items-center gap-sm">
            {inputFor(language, value, name => change({ ...translations, [language]: name }))}
            <RiridaIconButton
              type="button"
              label={t('Remove {0}', languageNames[language])}
              disabled={disabled}
              onClick={() => change(Object.fromEntries(given.filter(([other]) => other !== language)))}
            >
              <RiridaClose size={16} />
            </RiridaIconButton>
          </div>
        </FormField>
      ))}
      {missing.length > 0 && (
        <Select
          value=""
          disabled={disabled}
          onValueChange={language => change({ ...translations, [language as Language]: '' })}
        >
          <SelectTrigger aria-label={t('Add another language')} className="w-auto self-start">
            <SelectValue placeholder={t('Add another language')} />
          </SelectTrigger>
          <SelectContent>
            {missing.map(language => (
              <SelectItem key={language} value={language}>
                {languageNames[language]}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
      )}
    </>
  )
}
