/*
 * Puts a cross in the open lower right of a person.
 */
import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaUserClose = drawBadgedIcon('userClose', 'user', 'close')
