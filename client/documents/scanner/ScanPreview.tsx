import { useEffect, useState } from 'react'
import { useText } from '#client/documents/scanner/copy.ts'
import type { Scanner } from '#client/documents/scanner/createScanner.ts'
import type { ScanPage } from '#client/documents/scanner/scan.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Spinner } from '#client/ui/loaders/Spinner.tsx'

/** So long nobody has changed anything. */
const REST_MS = 160

/** The page as it will be in the file. */
export function ScanPreview({ scanner, page }: { scanner: Pick<Scanner, 'renderPreview'>; page: ScanPage }) {
  const t = useText()
  const [address, setAddress] = useState('')
  const [hasFailed, setHasFailed] = useState(false)
  const [turn, setTurn] = useState(0)
  const { id, corners, settings } = page
  useEffect(() => {
    let isWanted = true
    let made = ''
    const timer = setTimeout(() => {
      scanner.renderPreview(page).then(
        jpeg => {
          if (!isWanted) return
          made = URL.createObjectURL(jpeg)
          setAddress(made)
        },
        () => isWanted && setHasFailed(true),
      )
    }, REST_MS)
    return () => {
      isWanted = false
      clearTimeout(timer)
      URL.revokeObjectURL(made)
      setAddress('')
      setHasFailed(false)
    }
    // oxlint-disable-next-line react-hooks/exhaustive-deps -- whether it is chosen changes nothing in the picture
  }, [scanner, id, corners, settings, turn])
  if (hasFailed)
    return (
      <Notice tone="danger" onRetry={() => setTurn(turn + 1)}>
        {t('Preview failed. Please try again.')}
      </Notice>
    )
  return address ? (
    <img src={address} alt={t('Scanned page')} className="scan-result" />
  ) : (
    <Spinner label={t('Preparing preview…')} />
  )
}
