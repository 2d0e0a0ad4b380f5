import { Coins } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaCoins = drawPlainIcon('coins', Coins)
