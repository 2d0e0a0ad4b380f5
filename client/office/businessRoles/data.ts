import { callable } from '#client/core/data/serverFunctions.ts'
import { organizationApi } from '#client/office/organizationApi.ts'
import { TEAM_LEAD } from '#common/office/businessRoles/businessRoles.ts'
import * as functions from '#common/office/businessRoles/functions.ts'
import * as workspaces from '#common/workspaces/functions.ts'

const { createBusinessRole, deleteBusinessRole, ...definitions } = callable(functions)
export const { createBusinessRoleDefinition, deleteBusinessRoleDefinition, updateBusinessRoleDefinition } = definitions

const { updateTeam } = callable(workspaces)

/** Makes somebody the head of Systems and Procedures, who works with the organization: it is turned on with them. */
export const appointHead = (workspace_id: string, revision: number, head_email: string) =>
  organizationApi.configureOrganization({ workspace_id, revision, enabled: true, head_email })

const source = 'workspace_settings_business_roles'

/** Who leads a team stands in the team itself. */
export const appoint = (post: functions.PostHolder): Promise<unknown> =>
  post.role_key === TEAM_LEAD
    ? updateTeam({ team_id: post.scope_id, leaders: { add: [post.user_email] } })
    : createBusinessRole({ ...post, source })

export const dismiss = ({ role_key, scope_id, user_email }: functions.PostHolder): Promise<unknown> =>
  role_key === TEAM_LEAD
    ? updateTeam({ team_id: scope_id, leaders: { remove: [user_email] } })
    : deleteBusinessRole({ role_key, scope_id, user_email })
