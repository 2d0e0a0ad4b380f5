/*
 * Supplies the thumbsUp icon from the lucide glyph called ThumbsUp.
 */
import { ThumbsUp } from 'lucide'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'

export const RiridaThumbsUp = drawPlainIcon('thumbsUp', ThumbsUp)
