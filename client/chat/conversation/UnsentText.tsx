import { useUnsentText } from '#client/chat/conversation/useUnsentText.tsx'

/** Stands where people wrote. */
export default function UnsentText({ scope }: { scope: string }) {
  const unsent = useUnsentText(scope)
  if (!unsent) return null
  return (
    <div className="chat-composer grid gap-sm">
      <p className="max-h-[240px] overflow-y-auto text-muted">{unsent.words}</p>
      <div className="flex gap-sm">{unsent.actions}</div>
    </div>
  )
}
