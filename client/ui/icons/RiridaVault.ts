import { Vault } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaVault = drawPlainIcon('vault', Vault)
