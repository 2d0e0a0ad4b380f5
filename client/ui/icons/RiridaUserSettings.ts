/*
 * Puts a small cog in the open lower right of a person.
 */
import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaUserSettings = drawBadgedIcon('userSettings', 'user', 'cog')
