import { createContext, use } from 'react'
import { Button, type ButtonProps } from '#client/ui/kit/Button.tsx'

export const CloseToastContext = createContext(() => {})

/** What a person can do about the notice in which it stands: "Undo". The notice is then done with. */
export function ToastAction({ onClick, ...props }: ButtonProps) {
  const close = use(CloseToastContext)
  return (
    <Button
      type="button"
      variant="link"
      onClick={event => {
        onClick?.(event)
        close()
      }}
      {...props}
    />
  )
}
