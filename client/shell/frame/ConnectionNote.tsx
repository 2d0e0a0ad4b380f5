import { useIsConnected } from '#client/core/live/connection.ts'
import { useText } from '#client/shell/frame/copy.ts'

/** Says that the connection is lost, as long as it is. */
export function ConnectionNote() {
  const t = useText()
  const isConnected = useIsConnected()
  return (
    <output
      className="rd-os-connection"
      data-tooltip={t('What you write is kept, and sent when the connection is back.')}
    >
      {!isConnected && t('No connection')}
    </output>
  )
}
