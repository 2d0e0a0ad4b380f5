import { Component, type ErrorInfo, type ReactNode } from 'react'
import { tellOfCrash } from '#client/core/crashes/tellOfCrash.ts'

interface ErrorBoundaryProps {
  /** When it changes, the content gets another chance: the person has gone elsewhere. */
  resetKey?: string
  /** What it is called in crash reports. */
  name: string
  /** What shows in place of the content. */
  fallback: (error: unknown, retry: () => void, isReported: boolean) => ReactNode
  children: ReactNode
}

interface ErrorBoundaryState {
  failure: { error: unknown } | null
  isReported: boolean
  resetKey?: string
}

/** Keeps an error in one part of the screen from taking the others with it. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, ErrorBoundaryState> {
  override state: ErrorBoundaryState = { failure: null, isReported: false }

  static getDerivedStateFromError(error: unknown): Partial<ErrorBoundaryState> {
    return { failure: { error } }
  }

  static getDerivedStateFromProps({ resetKey }: ErrorBoundaryProps, state: ErrorBoundaryState) {
    return resetKey === state.resetKey ? null : { failure: null, resetKey }
  }

  override componentDidCatch(error: unknown, { componentStack }: ErrorInfo) {
    const source = `${this.props.name}-error-boundary`
    void tellOfCrash({ error, componentStack, source }).then(isReported => this.setState({ isReported }))
  }

  override render() {
    const { failure, isReported } = this.state
    if (!failure) return this.props.children
    return this.props.fallback(failure.error, () => this.setState({ failure: null }), isReported)
  }
}
