import '#server/office/businessRoles/copy.ts'
import { z } from 'zod'
import * as functions from '#common/office/businessRoles/functions.ts'
import { may } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { email } from '#server/core/inputs.ts'
import { followClosed, isOfMembers } from '#server/core/reach/followClosed.ts'
import {
  appoint,
  createDefinition,
  deleteDefinition,
  dismiss,
  dismissLeavers,
  updateDefinition,
} from '#server/office/businessRoles/changeBusinessRoles.ts'

const scope_type = z.enum(['WORKSPACE', 'TEAM'])
const role_key = z.string().max(100)
const text = z.string().trim().max(500).optional()
const words = {
  name: z.string().trim().min(1).max(100),
  name_fa: z.string().trim().max(100).optional(),
  description: text,
  description_fa: text,
  color: z.string().regex(/^#[\da-f]{6}$/i),
}
const holder = { role_key, scope_id: z.string().max(100), user_email: email }

export default feature(functions, f => {
  f.record('BusinessRoleDefinition', {
    fields: { ...words, role_key, scope_type },
    sample: { color: '#10b981' },
    parent: 'Workspace',
    read: 'VIEW',
    write: 'SYSTEM',
    skipsTrash: true,
  })
  f.record('BusinessRoleAssignment', {
    fields: { ...holder, scope_type, source: z.string().max(100).optional() },
    // It goes with the team.
    parent: ({ scope_type: type, scope_id }) => (type === 'TEAM' ? ['Team', scope_id] : ['Workspace', '']),
    sample: { scope_type: 'TEAM', scope_id: 'sample-Team' },
    read: 'VIEW',
    write: 'SYSTEM',
    skipsTrash: true,
  })

  followClosed(f, isOfMembers, dismissLeavers)

  const managesPosts = may('roles.manage')
  f.function(
    'createBusinessRoleDefinition',
    { input: { ...words, scope_type }, access: managesPosts, once: 'BUSINESS_ROLE' },
    createDefinition,
  )
  f.function(
    'updateBusinessRoleDefinition',
    { input: { ...words, role_key, base: z.string().max(50).optional() }, access: managesPosts },
    updateDefinition,
  )
  f.function('deleteBusinessRoleDefinition', { input: { role_key }, access: managesPosts }, deleteDefinition)
  f.function(
    'createBusinessRole',
    { input: { ...holder, source: z.string().max(100).optional() }, access: managesPosts },
    appoint,
  )
  f.function('deleteBusinessRole', { input: holder, access: managesPosts }, dismiss)
})
