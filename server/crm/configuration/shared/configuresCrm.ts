import { may, type Rule } from '#server/core/access.ts'
import { forbidden } from '#server/core/errors.ts'

/** The workspace's owner and admins, if they use the CRM. */
export const configuresCrm: [Rule<unknown>, Rule<unknown>] = [
  may('crm.access'),
  {
    needs: 'workspace',
    check(_, { caller }) {
      if (caller.standing !== 'MANAGE') throw forbidden()
    },
  },
]
