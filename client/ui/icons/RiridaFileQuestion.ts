import { FileQuestionMark } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaFileQuestion = drawPlainIcon('fileQuestion', FileQuestionMark)
