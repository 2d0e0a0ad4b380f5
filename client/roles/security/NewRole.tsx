import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { blankRole } from '#client/roles/blankRole.ts'
import { useText } from '#client/roles/copy.ts'
import { saveRole } from '#client/roles/data.ts'
import { useRoleNameProblem } from '#client/roles/useRoleNameProblem.ts'
import { AddByName } from '#client/ui/editors/AddByName.tsx'
import { toast } from '#client/ui/feedback/toast.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** Adds a role by its name, and leads to where people say what it allows. */
export function NewRole({ roles }: { roles: readonly RecordOf<'Role'>[] }) {
  const t = useText()
  const problemOf = useRoleNameProblem(roles)
  const request = useRequest('ROLE')

  async function createSettingsRole(name: string) {
    const problem = problemOf(name)
    if (problem) throw new Error(problem)
    await request.send(saveRole, { ...blankRole, name }, name)
    toast({ title: t('Role created') })
  }
  return (
    <section className="mb-2xl grid gap-md">
      <SectionHeader
        title={t('Roles of your own')}
        description={t('For people who may do something else than the four levels below.')}
        action={
          <Button asChild variant="outline">
            <Link to={createPageUrl('Roles')}>{t('Edit roles')}</Link>
          </Button>
        }
      />
      <AddByName label={t('Role Name')} add={createSettingsRole} />
    </section>
  )
}
