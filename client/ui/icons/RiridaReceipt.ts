/*
 * Supplies the receipt icon, using lucide's ReceiptText for its shape.
 */
import { ReceiptText } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaReceipt = drawPlainIcon('receipt', ReceiptText)
