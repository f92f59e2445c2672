import { inject, onScopeDispose, provide, shallowRef, watchEffect, type InjectionKey } from 'vue'
import { createBus } from '@/mixins/EventBus'
import type { Sitting } from './contract'
import type { ExerciseEvents } from './exercise-events'
import { createExerciseStore } from './exercise-store'

/** Where a group stands; `index` is from 0. */
export interface Slide {
  index: number
  count: number
}

const NOBODY: Sitting = { assignmentID: '', isLearner: false, isPreview: true, isReview: false }

function createHost(store = createExerciseStore([]), sitting = NOBODY) {
  return {
    store,
    sitting,
    bus: createBus<ExerciseEvents>(),
    /** The room in the bar for an exercise's own buttons, where there is a bar. */
    barRoom: shallowRef<HTMLElement | null>(null),
    slide: shallowRef<Slide>(),
  }
}

const key: InjectionKey<ReturnType<typeof createHost>> = Symbol('exercise host')

/** Every place that plays exercises hands its own answers and events down: two on a page know nothing of each other. */
export function provideExerciseHost(store?: ReturnType<typeof createExerciseStore>, sitting?: Sitting) {
  const host = createHost(store, sitting)
  provide(key, host)
  return host
}

/** An exercise that stands by itself can be tried, and nobody hears of it. */
export const useExerciseHost = () => inject(key, createHost, true)

/** The bar names the slide, and offers Prev only on the first, Next and Finish only on the last. */
export function useSlide(position: () => Slide): void {
  const { slide } = useExerciseHost()
  let own: Slide
  watchEffect(() => (slide.value = own = position()))
  // The next group may have spoken already.
  onScopeDispose(() => slide.value === own && (slide.value = undefined))
}
