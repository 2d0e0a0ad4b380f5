import { CircleDot } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaRecord = drawPlainIcon('record', CircleDot)
