/*
 * Puts an exclamation mark in the open lower right of a shield.
 */
import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaShieldAlert = drawBadgedIcon('shieldAlert', 'shield', 'alert')
