/*
 * Puts a cross, the close badge, at a shield's lower right.
 */
import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaShieldBan = drawBadgedIcon('shieldBan', 'shield', 'close')
