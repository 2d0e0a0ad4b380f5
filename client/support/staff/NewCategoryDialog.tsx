import { useState } from 'react'
import { useText } from '#client/support/staff/copy.ts'
import { createSupportCategory } from '#client/support/staff/data.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { languageNames, languages } from '#common/core/text/language.ts'
import { CATEGORY_IDENTIFIER } from '#common/support/categories.ts'
import type { SupportCategorySettings } from '#common/support/settings.ts'

interface NewCategoryDialogProps {
  /** That of the settings which the person has seen. */
  revision: string
  onSaved: (settings: SupportCategorySettings) => void
  onClose: () => void
}

const exampleIdentifier = 'product-feedback'
const identifierShape = new RegExp(`^${CATEGORY_IDENTIFIER}$`)

/** Adds something that customers can ask about, in the words of each language. */
export function NewCategoryDialog({ revision, onSaved, onClose }: NewCategoryDialogProps) {
  const t = useText()
  const [identifier, setIdentifier] = useState('')
  const [names, setNames] = useState({ en: '', fa: '', tr: '' })
  const isWrong = !!identifier && !identifierShape.test(identifier)
  return (
    <FormDialog
      title={t('Create category')}
      description={t('It cannot be deleted later, only retired.')}
      saveLabel={t('Create category')}
      canSave={!!identifier && !isWrong && languages.every(language => names[language].trim())}
      save={async () => onSaved(await createSupportCategory({ identifier, names, revision }))}
      onClose={onClose}
    >
      <FormField
        label={t('Category identifier')}
        hint={t('Small letters, digits and single hyphens')}
        error={isWrong ? t('Small letters, digits and single hyphens') : undefined}
      >
        <Input
          dir="ltr"
          maxLength={33}
          placeholder={exampleIdentifier}
          value={identifier}
          onChange={({ target }) => setIdentifier(target.value)}
        />
      </FormField>
      {languages.map(language => (
        <FormField key={language} label={t('Category name · {0}', languageNames[language])}>
          <Input
            dir="auto"
            maxLength={60}
            value={names[language]}
            onChange={({ target }) => setNames({ ...names, [language]: target.value })}
          />
        </FormField>
      ))}
    </FormDialog>
  )
}
