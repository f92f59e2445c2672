import { onBeforeUnmount, onMounted, ref, type Ref } from 'vue'

/** Whether this place is on the screen now, as far as one has scrolled. */
export function useInSight(place: Readonly<Ref<Element | null>>): Ref<boolean> {
  const isInSight = ref(false)
  const observer = new IntersectionObserver((changes) => (isInSight.value = changes.at(-1)?.isIntersecting === true))
  onMounted(() => place.value && observer.observe(place.value))
  onBeforeUnmount(() => observer.disconnect())
  return isInSight
}
