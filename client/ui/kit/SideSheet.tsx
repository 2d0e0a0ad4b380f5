import './SideSheet.css'
import { classNames } from '#client/ui/kit/classNames.ts'
import { Dialog, DialogContent, type DialogContentProps, DialogTrigger } from '#client/ui/kit/Dialog.tsx'

/** A dialog that stands at the edge of the window. It takes header, title, description and footer from the dialog. */
export const SideSheet = Dialog

export const SideSheetTrigger = DialogTrigger

interface SideSheetContentProps extends DialogContentProps {
  /** Without it the sheet stands where lines end. */
  side?: 'left' | 'right'
}

export function SideSheetContent({ side, className, ...props }: SideSheetContentProps) {
  return <DialogContent data-side={side} className={classNames('rd-side-sheet', className)} {...props} />
}
