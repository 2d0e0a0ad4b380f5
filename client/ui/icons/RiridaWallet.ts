/*
 * Supplies the wallet icon, using lucide's WalletCards for its shape.
 */
import { WalletCards } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaWallet = drawPlainIcon('wallet', WalletCards)
