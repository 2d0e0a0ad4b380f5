import { useEffect, useState } from 'react'
import { authService } from '#client/core/session/authService.ts'

/** Whether people can make an account for themselves here. */
export function useSignUpOffer() {
  const [isOffered, setIsOffered] = useState(false)
  useEffect(() => {
    authService.emailSignupOptions().then(
      ({ availability }) => setIsOffered(availability === 'available'),
      () => {}, // then it is not offered
    )
  }, [])
  return isOffered
}
