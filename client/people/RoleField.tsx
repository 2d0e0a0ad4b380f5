/*
 * Lets somebody choose the role of newcomers and works out which one to suggest. Both parts keep
 * to roles that `isInvitableRole` accepts.
 */
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/people/copy.ts'
import { RoleOptions } from '#client/people/RoleOptions.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Select, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { describeRole } from '#common/access/roleTemplates.ts'
import type { RecordOf } from '#common/core/records.ts'
import { isInvitableRole } from '#common/workspaces/workspaceInvitePolicy.ts'

type Role = RecordOf<'Role'>

/** The role that newcomers get unless somebody chooses another. */
export function usualRole(roles: readonly Role[]) {
  const possible = roles.filter(isInvitableRole)
  // The invitable default role wins, then the `user` preset, then the first in the list. A default
  // role that is not invitable is passed over, and without any invitable role the result is
  // undefined.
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
  // Searched among all roles, so the hint also describes a value that the options leave out.
  const role = roles.find(({ id }) => id === value)
  return (
    <FormField label={t('Role')} hint={role && describeRole(role, language)}>
      <Select value={value} onValueChange={onChange}>
        <SelectTrigger>
          <SelectValue />
        </SelectTrigger>
        <RoleOptions roles={roles.filter(isInvitableRole)} />
      </Select>
    </FormField>
  )
}
