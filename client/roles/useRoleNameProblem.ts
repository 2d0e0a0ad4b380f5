import { useText } from '#client/roles/copy.ts'
import type { RecordOf } from '#common/core/records.ts'

type Role = Pick<RecordOf<'Role'>, 'id' | 'name'>

/** Says why a role can not have a name, if another one has it in whatever letters. */
export function useRoleNameProblem(roles: readonly Role[]) {
  const t = useText()
  return (name: string, role?: Role | null) => {
    const key = name.trim().toLowerCase()
    if (!roles.some(other => other.id !== role?.id && other.name.trim().toLowerCase() === key)) return
    return key === 'admin'
      ? t('Admin is a built-in role and cannot be duplicated.')
      : t('A role named “{0}” already exists.', name.trim())
  }
}
