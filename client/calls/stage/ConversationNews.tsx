import { useEffect, useState } from 'react'
import { useText } from '#client/calls/copy.ts'
import { useConversation } from '#client/calls/stage/useConversation.ts'

const NEWS_MS = 10_000

interface ConversationNewsProps {
  channelId: string
  nameOf: (email: string) => string
}

/** What somebody has just written in the conversation that the call covers. */
export default function ConversationNews({ channelId, nameOf }: ConversationNewsProps) {
  const t = useText()
  const { open, news } = useConversation(channelId)
  const number = news?.number
  const [old, setOld] = useState<number>()
  useEffect(() => {
    const timer = setTimeout(() => setOld(number), NEWS_MS)
    return () => clearTimeout(timer)
  }, [number])
  return (
    news &&
    number !== old && (
      <button key={news.number} type="button" onClick={open}>
        <bdi>{nameOf(news.sender)}</bdi>: <bdi>{news.text || t('New message')}</bdi>
      </button>
    )
  )
}
