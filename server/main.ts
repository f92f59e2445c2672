console.log('site server')
