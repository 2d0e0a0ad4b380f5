import { Bot } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaAutomations = drawPlainIcon('automations', Bot)
