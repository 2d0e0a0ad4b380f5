import { Button } from '#client/ui/kit/Button.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'

interface RevokeButtonProps {
  label: string
  /** Whom or what it is about. */
  name: string
  /** What becomes of it. */
  consequence: string
  disabled: boolean
  revoke: () => void
}

/** Ends what somebody outside has of us, once the person is sure. */
export function RevokeButton({ label, name, consequence, disabled, revoke }: RevokeButtonProps) {
  const { confirm } = useAppDialogs()
  const ask = async () => {
    const question = { title: label, emphasis: name, description: consequence, confirmLabel: label }
    if (await confirm({ ...question, tone: 'danger' })) revoke()
  }
  return (
    <Button size="sm" variant="ghost" disabled={disabled} onClick={() => void ask()}>
      {label}
    </Button>
  )
}
