import type { RecordOf } from '#common/core/records.ts'

/** Whoever manages people or roles lets everybody in. */
export const MANAGING = ['members.manage', 'roles.manage']

/** Each of these lets people in, as some of the roles at least. */
export const INVITING = ['members.invite', 'invite_limited_members', 'invite_guests', ...MANAGING]

const reserved = new Set(['owner', 'team_lead', 'team_leader', 'teamlead', 'teamleader', 'limited_member', 'limited'])

/** Whether newcomers may get this role. Owning a workspace and leading a team are given to people who are there. */
export function isInvitableRole({ preset = '', name }: Pick<RecordOf<'Role'>, 'preset' | 'name'>) {
  const names = [preset, name].map(text =>
    text
      .trim()
      .toLowerCase()
      .replace(/[\s-]+/g, '_'),
  )
  return !names.some(each => reserved.has(each) || each.endsWith('_owner'))
}
