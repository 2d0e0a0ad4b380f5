import { type ChangeEvent, useRef, useState } from 'react'
import { saveProfile } from '#client/account/profile/data.ts'
import { useText } from '#client/account/profile/picture/copy.ts'
import { ProfilePictureCropDialog } from '#client/account/profile/picture/ProfilePictureCropDialog.tsx'
import { profileUploadErrorMessage } from '#client/account/profile/picture/profileUploadErrorMessage.ts'
import { uploadPicture } from '#client/account/profile/picture/uploadPicture.ts'
import { type CropChoice, cropProfilePicture, validateProfilePicture } from '#client/account/shared/profileAvatar.ts'
import { readPicture, type ReadPicture } from '#client/account/shared/readPicture.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { useRemovalConfirmation } from '#client/ui/feedback/useRemovalConfirmation.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Progress } from '#client/ui/kit/Progress.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import type { Account } from '#common/account/session.ts'

interface ProfilePictureProps {
  user: Account
  isWaiting: boolean
  /** A cropped photo that could not be stored waits for the next save of the profile. */
  onWaiting: (photo: File | null) => void
  disabled: boolean
}

/** The person's photo: choose, frame and store one, or take it away. */
export function ProfilePicture({ user, isWaiting, onWaiting, disabled }: ProfilePictureProps) {
  const t = useText()
  const { confirmRemoval } = useRemovalConfirmation()
  const input = useRef<HTMLInputElement>(null)
  const [picture, setPicture] = useState<ReadPicture | null>(null)
  const [work, setWork] = useState<'preparing' | 'uploading' | 'removing'>()
  const [progress, setProgress] = useState(0)
  const isBusy = !!work || disabled

  const complain = (description: string, title = t('Your photo could not be changed')) =>
    toast({ variant: 'destructive', title, description })

  async function choose(event: ChangeEvent<HTMLInputElement>) {
    const [file] = event.target.files ?? []
    event.target.value = '' // the same file can be chosen again
    if (!file) return
    if (validateProfilePicture(file) === 'invalid_type') {
      onWaiting(null)
      complain(t('Please choose a picture.'))
      return
    }
    setWork('preparing')
    try {
      setPicture(await readPicture(file))
    } catch {
      complain(t('This picture cannot be read. Please choose another one.'))
    } finally {
      setWork(undefined)
    }
  }

  function close() {
    if (picture) URL.revokeObjectURL(picture.url)
    setPicture(null)
  }

  async function use(choice: CropChoice) {
    setWork('uploading')
    setProgress(0)
    let photo: File | null = null
    try {
      photo = await cropProfilePicture({ ...picture!, ...choice })
      await saveProfile({ avatar_url: await uploadPicture(photo, setProgress) })
      onWaiting(null)
      toast({ title: t('Profile picture updated') })
    } catch (error) {
      onWaiting(photo)
      complain(profileUploadErrorMessage(error))
    } finally {
      setWork(undefined)
      close()
    }
  }

  async function remove() {
    if (!(await confirmRemoval(t('Profile picture')))) return
    setWork('removing')
    try {
      await saveProfile({ avatar_url: '' })
      onWaiting(null)
      toast({ title: t('Profile picture removed') })
    } catch (error) {
      complain(localizeUiError(error), t('Your photo could not be removed'))
    } finally {
      setWork(undefined)
    }
  }

  return (
    <div className="flex flex-wrap items-center gap-md md:col-span-2">
      <PersonAvatar profile={user} size={56} />
      <input ref={input} type="file" accept="image/*,.heic,.heif" hidden onChange={event => void choose(event)} />
      <Button
        type="button"
        variant="outline"
        size="sm"
        busy={work === 'preparing'}
        disabled={isBusy}
        onClick={() => input.current?.click()}
      >
        {user.avatar_url ? t('Change photo') : t('Choose a photo')}
      </Button>
      {user.avatar_url && (
        <Button type="button" variant="ghost" size="sm" disabled={isBusy} onClick={() => void remove()}>
          {t('Remove')}
        </Button>
      )}
      {isWaiting && !work && <span className="type-caption text-muted">{t('Your new photo is not saved yet.')}</span>}
      {work === 'uploading' && <Progress value={progress} aria-label={t('Uploading the photo')} className="flex-1" />}
      {picture && (
        <ProfilePictureCropDialog
          imageUrl={picture.url}
          imageWidth={picture.image.naturalWidth}
          imageHeight={picture.image.naturalHeight}
          busy={work === 'uploading'}
          onCancel={close}
          onConfirm={choice => void use(choice)}
        />
      )}
    </div>
  )
}
