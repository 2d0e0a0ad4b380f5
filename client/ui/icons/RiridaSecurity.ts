/*
 * Supplies the security icon, a shield with a tick, lucide's ShieldCheck.
 */
import { ShieldCheck } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaSecurity = drawPlainIcon('security', ShieldCheck)
