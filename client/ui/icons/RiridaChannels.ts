import { Hash } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaChannels = drawPlainIcon('channels', Hash)
