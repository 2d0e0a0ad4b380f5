import { z } from 'zod'
import { canBeHidden, FIELD_ACTIONS, fieldPermission, limitedFields } from '#common/crm/governance/fieldAccess.ts'
import * as functions from '#common/crm/governance/functions.ts'
import { may } from '#server/core/access.ts'
import { notFound, wrongInput } from '#server/core/errors.ts'
import { feature } from '#server/core/feature.ts'
import { id, revision } from '#server/core/inputs.ts'
import { checkMayChange, takeRoles } from '#server/roles/shared/takeRoles.ts'

const access = z.object({ read: z.boolean(), write: z.boolean(), export: z.boolean() })

/** Who may do what with the fields of the CRM. */
export default feature(functions, f => {
  f.function(
    'saveFieldPolicy',
    {
      input: { role_id: id, revision, fields: z.record(id, access) },
      access: [may('crm.access'), may('roles.manage')],
      once: 'FIELD_POLICY',
    },
    async ({ role_id, revision, fields }, c) => {
      const role = (await takeRoles(c)).find(each => each.id === role_id)
      if (!role) throw notFound()
      checkMayChange(c, role)
      const known = new Set(limitedFields().map(({ name }) => name))
      const permissions = { ...role.field_permissions }
      for (const [name, { read, ...others }] of Object.entries(fields)) {
        if (!known.has(name)) throw wrongInput(`There is no field of this name: ${name}`)
        if (!read && !canBeHidden(name)) throw wrongInput(`Everybody sees this field: ${name}`)
        // What somebody does not see, they neither change nor export.
        const allowed = { read, write: read && others.write, export: read && others.export }
        for (const action of FIELD_ACTIONS) {
          if (allowed[action]) delete permissions[fieldPermission(name, action)]
          else permissions[fieldPermission(name, action)] = false
        }
      }
      return c.asSystem.update('Role', role_id, { field_permissions: permissions }, revision)
    },
  )
})
