import '#server/roles/copy.ts'
import { z } from 'zod'
import { PERMISSION_LABELS } from '#common/access/permissionCatalogue.ts'
import { ROLE_TEMPLATES } from '#common/access/roleTemplates.ts'
import * as functions from '#common/roles/functions.ts'
import { API_KEY_SCOPES } from '#common/roles/machineKeys.ts'
import { may, on } from '#server/core/access.ts'
import { type Changing, feature } from '#server/core/feature.ts'
import { followClosed } from '#server/core/reach/followClosed.ts'
import { everyone } from '#server/core/reach/people.ts'
import { deleteRole, saveRole, saveRolePermissions } from '#server/roles/changeRoles.ts'
import { endFurtherPermissions, isNoGuest } from '#server/roles/endFurtherPermissions.ts'
import { manageWorkspaceApiKeys, ownsMachines } from '#server/roles/manageWorkspaceApiKeys.ts'
import { serveScim } from '#server/roles/serveScim.ts'
import { withLossesOfAll } from '#server/workspaces/shared/deactivateMember.ts'

const stored = z.union([z.array(z.string()), z.record(z.string(), z.boolean())])
const permissions = z.record(
  z.string().refine(key => key === '*' || Object.hasOwn(PERMISSION_LABELS, key), 'There is no such permission.'),
  z.boolean(),
)
const role_id = z.string().max(200)
const base = z.string().max(50)

/** Another role can take from its people what their invitations and API keys need. */
const telling =
  <Input, Result>(change: (input: Input, c: Changing) => Promise<Result>) =>
  (input: Input, c: Changing) =>
    withLossesOfAll(c, c.caller.workspace, () => change(input, c))

export default feature(functions, f => {
  // Written by functions alone, which see to it that nobody raises themselves.
  f.record('Role', {
    fields: {
      name: z.string(),
      preset: z.string().optional(),
      color: z.string().optional(),
      description: z.string().optional(),
      permissions: stored,
      field_permissions: z.record(z.string(), z.literal(false)).optional(),
      is_default: z.boolean().optional(),
    },
    resource: 'roles',
    parent: 'Workspace',
    read: 'VIEW',
    write: 'SYSTEM',
    changesAccess: true,
    readers: () => [everyone],
  })
  followClosed(f, isNoGuest, endFurtherPermissions)

  const changesRoles = may('custom_roles', 'roles.manage')
  f.function(
    'saveRole',
    {
      input: {
        role_id: role_id.optional(),
        base: base.optional(),
        name: z.string().trim().min(1).max(100),
        color: z.string().regex(/^#[\da-f]{6}$/i),
        preset: z.enum(ROLE_TEMPLATES.map(({ id }) => id)),
        permissions,
        is_default: z.boolean(),
      },
      access: changesRoles,
      once: 'ROLE',
    },
    telling(saveRole),
  )
  f.function(
    'deleteRole',
    { input: { role_id }, access: [on('Role', 'role_id', 'VIEW'), changesRoles] },
    telling(deleteRole),
  )
  f.function(
    'saveRolePermissions',
    {
      input: { roles: z.array(z.object({ role_id, permissions, base })).min(1).max(100) },
      access: may('roles.manage'),
    },
    telling(saveRolePermissions),
  )

  const short = z.string().trim().max(200).optional()
  f.function(
    'manageWorkspaceApiKeys',
    {
      input: {
        workspace_id: z.string(),
        action: z.enum([
          'overview',
          'list',
          'create',
          'revoke',
          'create_scim_token',
          'revoke_scim_token',
          'save_identity_provider',
          'remove_identity_provider',
        ]),
        name: short,
        scopes: z.array(z.enum(API_KEY_SCOPES)).max(20).optional(),
        expiresAt: z.union([z.literal(''), z.iso.datetime()]).optional(),
        after: short,
        key_id: short,
        issuer: z
          .url({ protocol: /^https$/ })
          .max(500)
          .optional(),
        client_id: z.string().trim().max(500).optional(),
        client_secret: z.string().trim().max(2000).optional(),
      },
      access: ownsMachines,
    },
    manageWorkspaceApiKeys(f.settings),
  )
  serveScim(f)
})
