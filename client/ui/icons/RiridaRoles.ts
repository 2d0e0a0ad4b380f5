/*
 * Supplies the roles icon, which shows a key, lucide's KeyRound.
 */
import { KeyRound } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaRoles = drawPlainIcon('roles', KeyRound)
