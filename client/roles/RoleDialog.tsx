import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { blankRole } from '#client/roles/blankRole.ts'
import { useText } from '#client/roles/copy.ts'
import { saveRole } from '#client/roles/data.ts'
import { useMayRestrict } from '#client/roles/useMayRestrict.ts'
import { useRoleNameProblem } from '#client/roles/useRoleNameProblem.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { PermissionSwitches } from '#client/ui/people/PermissionSwitches.tsx'
import { ColorPicker } from '#client/ui/pickers/ColorPicker.tsx'
import { normalizePermissions } from '#common/access/permissions.ts'
import { describeRole, ROLE_TEMPLATES } from '#common/access/roleTemplates.ts'
import type { RecordOf } from '#common/core/records.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { readSwitch, setSwitch } from '#common/roles/permissionSwitch.ts'
import { allowsEverything, isBuiltInRole } from '#common/roles/roleLevels.ts'
import { offeredPermissions } from '#common/roles/workspacePermissions.ts'

interface RoleDialogProps {
  /** Null for a new one. */
  role: RecordOf<'Role'> | null
  roles: readonly RecordOf<'Role'>[]
  onClose: () => void
}

/** Asks what a role is called and what it allows. */
export function RoleDialog({ role, roles, onClose }: RoleDialogProps) {
  const t = useText()
  const { language } = useLanguage()
  const [form, setForm] = useState(() => {
    const { name, color = blankRole.color, preset = 'custom', permissions, is_default = false } = role ?? blankRole
    return { name, color, preset, permissions: normalizePermissions(permissions), is_default }
  })
  const request = useRequest('ROLE', role?.id)
  const mayRestrict = useMayRestrict()
  const change = (part: Partial<typeof form>) => setForm({ ...form, ...part })
  const name = form.name.trim()
  const nameProblem = useRoleNameProblem(roles)(name, role)
  const isAdmin = name.toLowerCase() === 'admin'
  const isWhole = allowsEverything(form)

  function choosePreset(preset: string) {
    const template = ROLE_TEMPLATES.find(({ id }) => id === preset)!
    // Whoever goes on by hand begins with what is there.
    const permissions = preset === 'custom' && !isWhole ? form.permissions : normalizePermissions(template.permissions)
    change({ preset, permissions, color: role ? form.color : template.color })
  }

  async function save() {
    if (role && !(await mayRestrict([{ role, to: form }]))) return false
    const input = { ...form, name: isAdmin ? 'Admin' : name, role_id: role?.id, base: role?.record_revision }
    return request.send(saveRole, input, name)
  }

  return (
    <FormDialog
      title={role ? t('Edit Role') : t('Create New Role')}
      saveLabel={role ? t('Update') : t('Create')}
      canSave={!!name && !nameProblem}
      save={save}
      request={request}
      onClose={onClose}
      className="md:w-[560px]"
    >
      <FormField label={t('Role Name')} error={nameProblem}>
        <div className="flex items-center gap-sm">
          <Input
            // oxlint-disable-next-line jsx-a11y/no-autofocus -- a new role begins with its name
            autoFocus={!role}
            dir="auto"
            maxLength={100}
            value={form.name}
            placeholder={t('e.g., Manager, Developer, Designer')}
            onChange={event => change({ name: event.target.value })}
          />
          <ColorPicker
            color={form.color}
            label={t('Color')}
            colorLabel={t('Color')}
            customColorLabel={t('Color')}
            onChange={color => change({ color })}
          />
        </div>
      </FormField>
      <FormField label={t('Access preset')} hint={describeRole(form, language)}>
        <Select value={form.preset} disabled={!!role && isBuiltInRole(role)} onValueChange={choosePreset}>
          <SelectTrigger>
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            {ROLE_TEMPLATES.map(({ id, name: english, nameFa, nameTr }) => (
              <SelectItem key={id} value={id}>
                {id === 'custom' ? t('Custom access') : pickLanguageText(language, english, nameFa, nameTr)}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
      </FormField>
      <div>
        <Checkbox
          checked={form.is_default}
          disabled={role?.is_default}
          onCheckedChange={is_default => change({ is_default })}
        >
          {t('Set as default role for new members')}
        </Checkbox>
        {role?.is_default && <p className="rd-hint">{t('To change it, choose another role as the default.')}</p>}
      </div>
      <fieldset>
        <legend className="type-h3">{t('Permissions')}</legend>
        {isWhole ? (
          <p className="mt-sm text-muted">{t('People with this role may do everything.')}</p>
        ) : (
          <PermissionSwitches
            groups={offeredPermissions}
            switchOf={permission => {
              const { isOn, isFixed } = readSwitch(form, permission)
              return {
                checked: isOn,
                disabled: isFixed,
                onCheckedChange: to => change({ permissions: setSwitch(form.permissions, permission, to) }),
              }
            }}
          />
        )}
      </fieldset>
    </FormDialog>
  )
}
