import { ShoppingCart } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaCart = drawPlainIcon('cart', ShoppingCart)
