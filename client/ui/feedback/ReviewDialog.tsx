import './ReviewDialog.css'
import type { ReactNode } from 'react'
import { RiridaArrowRight } from '#client/ui/icons/RiridaArrowRight.ts'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import { AlertGlyph } from '#client/ui/kit/glyphs.tsx'

interface ReviewDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  title: ReactNode
  description: ReactNode
  /** The changes, such as a few `BeforeAfterRow`s. */
  children: ReactNode
  /** The answers, the main one last. */
  footer: ReactNode
}

/** Asks the person to look at changes before they are made. */
export function ReviewDialog({ open, onOpenChange, title, description, children, footer }: ReviewDialogProps) {
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="rd-review-dialog" overlayClassName="rd-review-scrim">
        <DialogHeader icon={<AlertGlyph />}>
          <DialogTitle>{title}</DialogTitle>
          <DialogDescription>{description}</DialogDescription>
        </DialogHeader>
        <div className="rd-review-body">{children}</div>
        <DialogFooter>{footer}</DialogFooter>
      </DialogContent>
    </Dialog>
  )
}

/** A value as it is, and as it will be. */
export function BeforeAfterRow({ before, after }: { before: ReactNode; after: ReactNode }) {
  return (
    <div className="rd-before-after">
      <div>{before}</div>
      <RiridaArrowRight size={16} className="rtl:-scale-x-100" />
      <div>{after}</div>
    </div>
  )
}
