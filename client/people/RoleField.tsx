import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/people/copy.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { localizedRoleName } from '#common/roles/roleNames.ts'
import { isInvitableRole } from '#common/workspaces/workspaceInvitePolicy.ts'

type Role = RecordOf<'Role'>

/** The role that newcomers get unless somebody chooses another. */
export function usualRole(roles: readonly Role[]) {
  const possible = roles.filter(isInvitableRole)
  return (
    possible.find(({ is_default }) => is_default) ?? possible.find(({ preset }) => preset === 'user') ?? possible[0]
  )
}

interface RoleFieldProps {
  roles: readonly Role[]
  value?: string
  onChange: (role: string) => void
}

/** Asks what newcomers will be. */
export function RoleField({ roles, value, onChange }: RoleFieldProps) {
  const t = useText()
  const { language } = useLanguage()
  return (
    <FormField label={t('Role')}>
      <Select value={value} onValueChange={onChange}>
        <SelectTrigger>
          <SelectValue />
        </SelectTrigger>
        <SelectContent>
          {roles.filter(isInvitableRole).map(({ id, name }) => (
            <SelectItem key={id} value={id}>
              {localizedRoleName(name, language)}
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
    </FormField>
  )
}
