// The direct method: unscaled transforms of an odd length from 9 on, summed up by the definition. dst may be src.
#pragma once

#include "tables.h"
#include "transform/points.h"

namespace yrk::dft {

constexpr int longestDirect = 150, longestDirectReal = 180;

template <class T>
void ownsDFTDirect(const Matrix<T>& matrix, bool inverse, Interleaved<const T> src, Interleaved<T> dst);

template <class T>
void ownsDFTDirectFwd_RToPerm(const Matrix<T>& matrix, const T* src, T* dst);
template <class T>
void ownsDFTDirectInv_PermToR(const Matrix<T>& matrix, const T* src, T* dst);

} // namespace yrk::dft
