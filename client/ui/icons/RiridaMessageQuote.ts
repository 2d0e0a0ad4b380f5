import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaMessageQuote = drawBadgedIcon('messageQuote', 'message', 'quote')
