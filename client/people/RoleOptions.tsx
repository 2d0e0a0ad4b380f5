/*
 * Lists roles as options that carry the role's id and show its localized name; it has to stand
 * inside a `Select`, and the caller decides which roles to pass.
 */
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { SelectContent, SelectItem } from '#client/ui/kit/Select.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { localizedRoleName } from '#common/roles/roleNames.ts'

/** The roles in a `Select`, as people read them. */
export function RoleOptions({ roles }: { roles: readonly RecordOf<'Role'>[] }) {
  const { language } = useLanguage()
  return (
    <SelectContent>
      {roles.map(({ id, name }) => (
        <SelectItem key={id} value={id}>
          {localizedRoleName(name, language)}
        </SelectItem>
      ))}
    </SelectContent>
  )
}
