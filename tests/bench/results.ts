import { test } from '@playwright/test'
import type { Reporter, TestCase, TestError, TestResult } from '@playwright/test/reporter'

/** What a bench has found out, as a person reads it. */
export const found = (result: string) => test.info().annotations.push({ type: 'found', description: result })

/** Prints the results and nothing else. */
export default class Results implements Reporter {
  onTestEnd({ title }: TestCase, { annotations, errors }: TestResult): void {
    for (const { description } of annotations) console.log(`${title}: ${description}`)
    for (const { message } of errors) console.error(`${title}: ${message}`)
  }

  onError({ message }: TestError): void {
    console.error(message)
  }
}
