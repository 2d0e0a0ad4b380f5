import { CircleQuestionMark } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaHelp = drawPlainIcon('help', CircleQuestionMark)
