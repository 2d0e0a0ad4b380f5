/*
 * Puts a tick in the open lower right of a person.
 */
import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaUserCheck = drawBadgedIcon('userCheck', 'user', 'check')
