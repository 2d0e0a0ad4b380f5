import { drawBadgedIcon } from '#client/ui/icons/drawing/drawBadgedIcon.ts'

export const RiridaCloudUpload = drawBadgedIcon('cloudUpload', 'cloud', 'up')
