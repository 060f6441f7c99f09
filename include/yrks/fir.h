/* Filters with a finite impulse response (FIR). */
#ifndef YRKS_FIR_H
#define YRKS_FIR_H

#include "types.h"

/* State records. A kind is named by the type of its taps, then by that of its samples where it differs. */
typedef struct YrksFIRState_32f YrksFIRState_32f;
typedef struct YrksFIRState32f_16s YrksFIRState32f_16s;
typedef struct YrksFIRState_32fc YrksFIRState_32fc;
typedef struct YrksFIRState32fc_16sc YrksFIRState32fc_16sc;
typedef struct YrksFIRState_64f YrksFIRState_64f;
typedef struct YrksFIRState64f_32f YrksFIRState64f_32f;
typedef struct YrksFIRState64f_32s YrksFIRState64f_32s;
typedef struct YrksFIRState64f_16s YrksFIRState64f_16s;
typedef struct YrksFIRState_64fc YrksFIRState_64fc;
typedef struct YrksFIRState64fc_32fc YrksFIRState64fc_32fc;
typedef struct YrksFIRState64fc_32sc YrksFIRState64fc_32sc;
typedef struct YrksFIRState64fc_16sc YrksFIRState64fc_16sc;
typedef struct YrksFIRState_16s YrksFIRState_16s;
typedef struct YrksFIRState32s_16s YrksFIRState32s_16s;
typedef struct YrksFIRState32sc_16sc YrksFIRState32sc_16sc;

/* The multi-rate and stream records of a kind go through the same operations, so they are the same type. */
typedef YrksFIRState_32f YrksFIRMRState_32f;
typedef YrksFIRState32f_16s YrksFIRMRState32f_16s;
typedef YrksFIRState_32fc YrksFIRMRState_32fc;
typedef YrksFIRState32fc_16sc YrksFIRMRState32fc_16sc;
typedef YrksFIRState_64f YrksFIRMRState_64f;
typedef YrksFIRState64f_32f YrksFIRMRState64f_32f;
typedef YrksFIRState64f_32s YrksFIRMRState64f_32s;
typedef YrksFIRState64f_16s YrksFIRMRState64f_16s;
typedef YrksFIRState_64fc YrksFIRMRState_64fc;
typedef YrksFIRState64fc_32fc YrksFIRMRState64fc_32fc;
typedef YrksFIRState64fc_32sc YrksFIRMRState64fc_32sc;
typedef YrksFIRState64fc_16sc YrksFIRMRState64fc_16sc;
typedef YrksFIRState_16s YrksFIRMRState_16s;
typedef YrksFIRState32s_16s YrksFIRMRState32s_16s;
typedef YrksFIRState32sc_16sc YrksFIRMRState32sc_16sc;
typedef YrksFIRState_32f YrksFIRStreamState_32f;
typedef YrksFIRState_32f YrksFIRMRStreamState_32f;
typedef YrksFIRState_16s YrksFIRStreamState_16s;
typedef YrksFIRState_16s YrksFIRMRStreamState_16s;

#endif
