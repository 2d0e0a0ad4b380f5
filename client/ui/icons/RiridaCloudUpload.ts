import { CloudUpload } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaCloudUpload = drawPlainIcon('cloudUpload', CloudUpload)
