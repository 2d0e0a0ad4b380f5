import { Command } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaCommand = drawPlainIcon('command', Command)
