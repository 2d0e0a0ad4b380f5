import type { RecordOf } from '#common/core/records.ts'

interface Person {
  email: string
  canManageSpaces: boolean
  /** Works in the workspace, and is no guest there. */
  isMember: boolean
  /** Belongs to the room. */
  isIn: boolean
}

/** Whether somebody lets others into a room, and may change it and take it away. */
export const looksAfterRoom = (
  { created_by, has_lost_maker }: Pick<RecordOf<'Room'>, 'created_by' | 'has_lost_maker'>,
  { email, canManageSpaces, isMember, isIn }: Person,
) => canManageSpaces || (isMember && (has_lost_maker ? isIn : created_by === email))
