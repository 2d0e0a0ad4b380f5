/*
 * Puts a minus in the open lower right of a person.
 */
import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaUserMinus = drawBadgedIcon('userMinus', 'user', 'minus')
