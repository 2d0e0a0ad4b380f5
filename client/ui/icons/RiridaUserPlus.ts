/*
 * Puts a plus in the open lower right of a person.
 */
import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaUserPlus = drawBadgedIcon('userPlus', 'user', 'plus')
