import type { Permissions } from '#common/access/permissions.ts'
import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { MachineAction, MachineAnswer } from '#common/roles/machineKeys.ts'

export interface RoleForm {
  name: string
  color: string
  preset: string
  permissions: Permissions
  is_default: boolean
}

/** Makes a role, or changes the one with this id. `base` is the revision that somebody has looked at. */
export const saveRole = change<(input: RoleForm & { role_id?: string; base?: string }) => RecordOf<'Role'>>()

/** Deletes a role. Whoever has it gets the default one. */
export const deleteRole = change<(input: { role_id: string }) => { moved: number }>()

/** What several roles allow from now on: all of it is stored, or nothing. */
export const saveRolePermissions =
  change<
    (input: { roles: { role_id: string; permissions: Permissions; base: string }[] }) => { roles: RecordOf<'Role'>[] }
  >()

/** All about the programs that reach a workspace, and about the sign-on of its company. */
export const manageWorkspaceApiKeys = change<(input: MachineAction) => MachineAnswer>({ isDirect: true })
