/*
 * Creates a business role or edits an existing one, depending on whether a role is passed in. Both
 * cases share one form object, which is filled once when the dialog mounts and changed field by
 * field. On saving, the texts are trimmed and turned into stored words for the current language,
 * then sent either as an update against a known revision or as a creation request. Where the role
 * applies can be chosen only at creation.
 */
import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/office/businessRoles/copy.ts'
import { createBusinessRoleDefinition, updateBusinessRoleDefinition } from '#client/office/businessRoles/data.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { ColorSwatch } from '#client/ui/pickers/ColorSwatch.tsx'
import {
  BUSINESS_ROLE_COLORS,
  type BusinessRole,
  businessRoleDescription,
  businessRoleName,
  businessRoleWords,
} from '#common/office/businessRoles/businessRoles.ts'

interface BusinessRoleDialogProps {
  /** Null for a new one. */
  role: BusinessRole | null
  onClose: () => void
}

/** Asks what a business role is called, and whether each team has one of its own. */
export function BusinessRoleDialog({ role, onClose }: BusinessRoleDialogProps) {
  const t = useText()
  // Used for creation alone: the form dialog is given it only when there is no role, and an update
  // goes straight to its function.
  const request = useRequest('BUSINESS_ROLE')
  const { language } = useLanguage()
  // An existing role shows its name and description in the language of the viewer. Its scope_type
  // is copied too, but is neither shown nor sent when editing.
  const [form, setForm] = useState({
    name: role ? businessRoleName(role, language) : '',
    description: role ? businessRoleDescription(role, language) : '',
    scope_type: role?.scope_type ?? 'WORKSPACE',
    color: role?.color ?? '#64748b',
  })
  // Spreads the form of the current render, so one event should make one call with all its parts;
  // a second call in the same handler would overwrite the first.
  const change = (part: Partial<typeof form>) => setForm({ ...form, ...part })
  // Decides whether saving is possible: " Auditor " is saved as "Auditor", while a name of spaces
  // alone becomes empty and keeps the button off.
  const name = form.name.trim()

  async function saveBusinessRoleDefinition() {
    const { color, scope_type } = form
    const description = form.description.trim()
    // Takes the role along with the language because the typed texts belong to that one language.
    const words = businessRoleWords(role, { name, description }, language)
    // An update carries the revision that the dialog was opened with as its base, and leaves out
    // scope_type.
    await (role
      ? updateBusinessRoleDefinition({ ...words, color, role_key: role.role_key, base: role.record_revision })
      : request.send(createBusinessRoleDefinition, { ...words, color, scope_type }, name))
    // Reached only when the save has succeeded; a rejection passes on to the form dialog.
    toast({ title: t('Business role saved') })
  }

  return (
    <FormDialog
      title={role ? t('Edit business role') : t('New business role')}
      saveLabel={role ? t('Save') : t('Create')}
      canSave={!!name}
      save={saveBusinessRoleDefinition}
      request={role ? undefined : request}
      onClose={onClose}
    >
      <FormField label={t('Name')}>
        <Input dir="auto" maxLength={100} value={form.name} onChange={event => change({ name: event.target.value })} />
      </FormField>
      <FormField label={t('Description')}>
        <Textarea
          dir="auto"
          rows={2}
          maxLength={500}
          value={form.description}
          onChange={event => change({ description: event.target.value })}
        />
      </FormField>
      {!role && (
        <FormField label={t('Where it applies')}>
          <Select
            value={form.scope_type}
            onValueChange={scope_type => change({ scope_type: scope_type as typeof form.scope_type })}
          >
            <SelectTrigger>
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              <SelectItem value="WORKSPACE">{t('One for the whole workspace')}</SelectItem>
              <SelectItem value="TEAM">{t('One for each team')}</SelectItem>
            </SelectContent>
          </Select>
        </FormField>
      )}
      <fieldset>
        <legend className="rd-label">{t('Color')}</legend>
        <div className="flex flex-wrap gap-sm">
          {BUSINESS_ROLE_COLORS.map(color => (
            <ColorSwatch key={color} color={color} isChosen={color === form.color} onChoose={() => change({ color })} />
          ))}
        </div>
      </fieldset>
    </FormDialog>
  )
}
