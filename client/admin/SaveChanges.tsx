/*
 * Joins a settings form to the save bar: an unchanged form draws nothing, and a failure is turned
 * into a title with a localized explanation.
 */
import { useText } from '#client/admin/shared/copy.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { SettingsSaveBar } from '#client/ui/settings/SettingsSaveBar.tsx'
import type { SettingsForm } from '#client/ui/settings/useSettingsForm.ts'

/** Waits at the bottom of a section until what was changed there is saved. */
export function SaveChanges({ form }: { form: SettingsForm }) {
  const t = useText()
  const { isChanged, isSaving, failure, save, undo } = form
  // This also hides a failure as soon as the form no longer counts as changed.
  if (!isChanged) return null
  return (
    <SettingsSaveBar
      label={t('Save changes')}
      save={save}
      undo={undo}
      isSaving={isSaving}
      failure={failure ? { title: t('Changes were not saved'), text: localizeUiError(failure) } : undefined}
    />
  )
}
