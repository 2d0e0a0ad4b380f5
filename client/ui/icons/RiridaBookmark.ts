import { Bookmark } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaBookmark = drawPlainIcon('bookmark', Bookmark)
