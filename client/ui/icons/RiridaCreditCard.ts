import { CreditCard } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaCreditCard = drawPlainIcon('creditCard', CreditCard)
